#include "features/siege/loading.h"

#include "app/frame_manager.h"
#include "features/siege/match_data.h"
#include "player/player_manager.h"
#include "player/town_unit_manager.h"

static constexpr Versus sides{"CGUIBattleReady_BattleStartFX_Siege"};

void CFrameLoad_Warfare::begin() {
    frames().ChangeSceneClass<CFrameLoad_Warfare>(Common::eSceneID::Frame_Load, false,
                                                  Common::eSceneEffectType::FideInOut, 0.1f, 0);
}

void CFrameLoad_Warfare::Initialize() {
    if (player().Tutorial >= 4)
        sides.open();
    else
        CFrameLoad::Initialize();
}

void CFrameLoad_Warfare::step() {
    bool done = true;
    switch (MemLoadState) {
        case 0: done = sides.hasOpened(); break;
        case 1: SetLoadAssetName(); break;
        case 2: done = !loadNext(); break;
        case 3: sides.close(); break;
        case 4: done = sides.hasClosed(); break;
        case 5: goTo(Common::eSceneID::Frame_Warfare); break;
        default: return;
    }
    SelectProgressBar(static_cast<float>(MemLoadState += done) * 0.25f);
}

// Every other week the player defends, so both sides use their other engines.
void CFrameLoad_Warfare::SetLoadAssetName() {
    const auto& town = CTownUnitManager::GetInst();
    const auto& enemy = sieges().GetDefensePlayerData();
    const bool defends = enemy.defends;
    addFormation(Common::eFormationSlot::TownAtt);
    for (int number : defends ? town.GetDefUnitSlot : town.GetAttUnitSlot)
        add((defends ? town.GetDefUnitData(number) : town.GetAttUnitData(number)).UnitID);
    for (auto& soldier : enemy.DuelUserData.DuelUserSoldier) add(soldier.SoldierCode);
    for (auto& unit : defends ? enemy.ATK_DuelUserUnit : enemy.DEF_DuelUserUnit) add(unit.UnitCode);
}
