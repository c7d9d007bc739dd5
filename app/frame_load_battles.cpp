#include "app/frame_load_battles.h"

#include "app/sound_manager.h"
#include "battle/dungeon_run.h"
#include "battle/engine/battle_manager.h"
#include "battle/engine/char_mngr.h"
#include "battle/map_layers.h"
#include "cheat/test_battles.h"
#include "data/tables.h"
#include "features/raid/raid_data_manager.h"
#include "features/siege/match_data.h"
#include "features/special/burning_crusade_manager.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"
#include "player/town_unit_manager.h"
#include "tutorial/tutorial_manager.h"
#include "ui/window_manager.h"

using enum Common::eSceneID;
using Common::eFormationSlot;

namespace {
bool pastFirstBattle() { return battleLesson().TutorialState == Common::BattleTutorial::eEND_TUTORIAL; }

// The last light counts; the numbered layers slide.
void prepareDungeon(Object& map) {
    static const std::map<std::string, float> gaps{{"1", -80}, {"3", 100}, {"4", 300}};
    for (auto& child : map.children()) {
        if (const auto light = lightOf(*child)) battle().MemAmbientLight = *light;
        if (const auto gap = gaps.find(child->name()); gap != gaps.end())
            child->add<CMoveMap_1>().MemMoveGap = gap->second;
        if (child->name() == "1") battle().MemMapMeshColor = &child->add<CMeshColor>();
    }
}

constexpr Versus sides{"CGUIBattleReady_BattleStartFX_Siege"};
}

// Dungeon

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
        if (auto* map = placeMap(std::string(stage ? stage->ResourceName[0] : ""))) prepareDungeon(*map);
        goTo(Frame_Battle);
    }
    if (MemLoadState < 4) SelectProgressBar(static_cast<float>(++MemLoadState) * 0.25f);
}

void CFrameLoad_Battle::SetLoadAssetName() {
    if (dungeonRun().SelectFriend && dungeonRun().SelectFriend->FriendUserPK != 0)
        add(dungeonRun().SelectFriend->LeaderCode);
    if (pastFirstBattle())
        addFormation(dungeonRun().FormationSlot);
    else
        for (auto code : battleLesson().MemFormation) add(code);
    for (auto* monster : tables().GetDungeonData(dungeonRun().SelectDungeon)) add(monster->MemMonsterCode);
}

void CFrameLoad_Battle::LoadSnd(const std::string& name) {
    const auto& sounds = CCharMngr::GetInst().MemPreLoadSnd;
    if (const auto found = sounds.find(name); found != sounds.end())
        for (auto id : found->second) FModManager::GetInst().LoadEffectSoundSet(id);
}

// Crusade

void CFrameLoad_BurningCrusade::Initialize() {
    battle().MemIntroBattle = false;
    CFrameLoad::Initialize();
}

void CFrameLoad_BurningCrusade::step() {
    const auto& crusade = CBurningCrusadeManager::GetInst();
    if (MemLoadState == 1) {
        if (pastFirstBattle()) addFormation(dungeonRun().FormationSlot);
        for (auto& enemy : crusade.MemBCEnemyData.SoldierData) add(enemy.Code);
        loadAll();
    } else if (MemLoadState == 3) {
        if (auto* map = placeMap(GetString(static_cast<int>(2431 + crusade.MemProgDun - 5000001))))
            takeFirstLight(*map);
        goTo(Frame_BurningCrusade);
    }
    if (MemLoadState < 4) SelectProgressBar(static_cast<float>(++MemLoadState) * 0.25f);
}

// Siege

void CFrameLoad_Warfare::Initialize() {
    if (player().Tutorial >= 4)
        sides.open();
    else
        CFrameLoad::Initialize();
}

void CFrameLoad_Warfare::step() {
    bool done = true;
    switch (MemLoadState) {
        case 0: done = sides.hasCome(); break;
        case 1: SetLoadAssetName(); break;
        case 2: done = !loadNext(); break;
        case 3: sides.leave(); break;
        case 4: done = sides.hasLeft(); break;
        case 5: goTo(Frame_Warfare); break;
        default: return;
    }
    SelectProgressBar(static_cast<float>(MemLoadState += done) * 0.25f);
}

// In every other week the sides change their weapons.
void CFrameLoad_Warfare::SetLoadAssetName() {
    const auto& town = CTownUnitManager::GetInst();
    const bool defends = CMatchData::GetInst().MemCheckWeek != 0;
    const auto& enemy = CMatchData::GetInst().GetDefensePlayerData();
    addFormation(eFormationSlot::TownAtt);
    for (int number : defends ? town.GetDefUnitSlot : town.GetAttUnitSlot)
        add((defends ? town.GetDefUnitData(number) : town.GetAttUnitData(number)).UnitID);
    for (auto& soldier : enemy.DuelUserSoldier[0]) add(soldier.SoldierCode);
    for (auto& unit : defends ? enemy.ATK_DuelUserUnit : enemy.DEF_DuelUserUnit) add(unit.UnitCode);
}

// Raid

void CFrameLoad_Raid::step() {
    if (MemLoadState == 0) {
        SetLoadAssetName();
        MemLoadState = 1;
    } else if (MemLoadState == 1) {
        if (!loadNext()) MemLoadState = 3;
    } else if (MemLoadState == 3) {
        goTo(Frame_Raid);
        MemLoadState = 4;
    }
    SelectProgressBar(static_cast<float>(MemLoadState) * 0.25f);
}

void CFrameLoad_Raid::SetLoadAssetName() {
    if (const auto& test = CTESTIntroRaid::GetInst(); test.MemTest) {
        for (auto code : test.MemAtkFormation) add(code);
        for (auto code : test.MemDefFormation) add(code);
        return;
    }
    addFormation(eFormationSlot::RaidDun);
    const auto& raid = CRaidDataManager::GetInst();
    if (const auto room = raid.GetRaidBossRoomData(raid.RoomPK)) add(room->BossCode);
}

// The scripted siege

void CFrameLoad_IntroWarfare::FadeInEnd() { CGUITutorialMgr::GetInst().MemNicknameCreated = true; }

void CFrameLoad_IntroWarfare::step() {
    static constexpr float bar[] = {0, 0, 0.6f, 0.7f, 0.8f, 0.9f, 0.9f, 1};  // after each step
    SelectProgressBar(bar[MemLoadState]);
    if (MemLoadState == 4) {
        SetLoadAssetName();
    } else if (MemLoadState == 5) {
        loadAll();
        windows().OpenWindow("CGUIChatting", 1);
    } else if (MemLoadState == 7) {
        battle().MemIntroBattle = true;
        CWarfareTutorialManager::GetInst().TurorialState = Common::WarfareTutorial::eNONE;
        return goTo(Frame_Warfare);
    }
    ++MemLoadState;
}

void CFrameLoad_IntroWarfare::SetLoadAssetName() {
    CMatchData::GetInst().GetDefensePlayerData().TownLevel[0] = 1;
    const auto& siege = CTESTWarfare::GetInst();
    for (auto codes : std::initializer_list<std::span<const std::uint32_t>>{siege.MemAtkFormation, siege.MemAtkWeapon,
                                                                            siege.MemDefFormation,
                                                                            siege.MemDefFormation2, siege.MemDefWeapon})
        for (auto code : codes) add(code);
}
