#include "features/dungeon/loading.h"

#include "app/sound_manager.h"
#include "battle/dungeon_run.h"
#include "battle/engine/battle_manager.h"
#include "battle/engine/char_mngr.h"
#include "battle/map_layers.h"
#include "data/stage_id.h"
#include "data/tables.h"

namespace {
// Places the stage's landmark where the first wave waits, and a smaller one behind the middle wave: that of the next
// stage or, in a chapter's last stage, of the previous one.
void placeLandmarks(Object& map, std::uint32_t stage) {
    placeLandmark(map, "Center", stage);
    if (StageId::world(stage) <= 2 && StageId::number(stage) <= 10)
        placeLandmark(map, "Between", StageId::number(stage) < 10 ? stage + 1 : stage - 1, 0.5f);
}

// If the map has several lights, the last one counts. The layers with these numbers as names slide with the camera.
void prepareDungeon(Object& map) {
    static const std::map<std::string, float> gaps{{"1", -80}, {"3", 100}, {"4", 300}};
    for (auto& child : map.children()) {
        if (const auto light = lightOf(*child)) battle().MemAmbientLight = *light;
        if (const auto gap = gaps.find(child->name()); gap != gaps.end())
            child->add<CMoveMap_1>().MemMoveGap = gap->second;
        if (child->name() == "1") battle().MemMapMeshColor = &child->add<CMeshColor>();
    }
}
}

void CFrameLoad_Battle::Initialize() {
    battle().MemIntroBattle = false;
    CFrameLoad::Initialize();
}

void CFrameLoad_Battle::step() {
    if (MemLoadState == 1) {
        SetLoadAssetName();
        loadAll();
    } else if (MemLoadState == 3) {
        const auto* stage = tables().GetDungeonBaseData(dungeonRun().SelectDungeon);
        if (auto* map = placeMap(std::string(stage ? stage->ResourceName[0] : ""))) {
            prepareDungeon(*map);
            placeLandmarks(*map, dungeonRun().SelectDungeon);
        }
        enter();
    }
    if (MemLoadState < 4) SelectProgressBar(static_cast<float>(++MemLoadState) * 0.25f);
}

void CFrameLoad_Battle::SetLoadAssetName() {
    if (dungeonRun().SelectFriend && dungeonRun().SelectFriend->FriendUserPK != 0)
        add(dungeonRun().SelectFriend->LeaderCode);
    addParty();
    for (auto* monster : tables().GetDungeonData(dungeonRun().SelectDungeon)) add(monster->MemMonsterCode);
}

void CFrameLoad_Battle::addParty() { addFormation(dungeonRun().FormationSlot); }
void CFrameLoad_Battle::enter() { goTo(Common::eSceneID::Frame_Battle); }

void CFrameLoad_Battle::LoadSnd(const std::string& name) {
    const auto& sounds = CCharMngr::GetInst().MemPreLoadSnd;
    if (const auto found = sounds.find(name); found != sounds.end())
        for (auto id : found->second) FModManager::GetInst().LoadEffectSoundSet(id);
}
