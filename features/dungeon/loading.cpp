#include "features/dungeon/loading.h"

#include <fmt/core.h>

#include "app/sound_manager.h"
#include "battle/dungeon_run.h"
#include "battle/engine/battle_manager.h"
#include "battle/engine/char_mngr.h"
#include "battle/map_layers.h"
#include "data/stage_id.h"
#include "data/tables.h"

namespace {
// The stage's landmark stands at the first wave. In a boss's stage with several waves, it stands at the last one, and
// is also seen from afar at the start. The landmarks of the previous and the next stage are seen from afar.
void placeLandmarks(Object& map, const DungeonBase& row) {
    constexpr float distant = 0.5f;
    const auto stage = row.DungeonID;
    const bool hasNeighbours = StageId::world(stage) <= 2 && StageId::number(stage) <= 10;
    const int waves = tables().GetDungeonWaveCount(stage);
    const auto lastWave = fmt::format("Wave_{}", waves);
    if (row.Type == Common::eMapType::Boss && waves > 1) {
        placeLandmark(map, "Start", stage, distant);
        placeLandmark(map, "Wave_1", stage - 1, distant);
        placeLandmark(map, lastWave, stage);
    } else {
        if (hasNeighbours) placeLandmark(map, "Start", stage - 1, distant);
        placeLandmark(map, "Wave_1", stage);
        if (hasNeighbours && waves > 1) placeLandmark(map, lastWave, stage + 1, distant);
    }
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
        auto* map = placeMap(std::string(stage ? stage->ResourceName[0] : ""));
        if (map && stage) {
            prepareDungeon(*map);
            placeLandmarks(*map, *stage);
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
