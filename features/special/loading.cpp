#include "features/special/loading.h"

#include "battle/dungeon_run.h"
#include "battle/engine/battle_manager.h"
#include "data/string_manager.h"
#include "features/special/burning_crusade_manager.h"

void CFrameLoad_BurningCrusade::Initialize() {
    battle().MemIntroBattle = false;
    CFrameLoad::Initialize();
}

void CFrameLoad_BurningCrusade::step() {
    const auto& crusade = CBurningCrusadeManager::GetInst();
    if (MemLoadState == 1) {
        addFormation(dungeonRun().FormationSlot);
        for (auto& enemy : crusade.MemBCEnemyData.DuelUserSoldier) add(enemy.SoldierCode);
        loadAll();
    } else if (MemLoadState == 3) {
        if (auto* map = placeMap(GetString(static_cast<int>(2431 + crusade.MemProgDun - 5000001))))
            takeFirstLight(*map);
        goTo(Common::eSceneID::Frame_BurningCrusade);
    }
    if (MemLoadState < 4) SelectProgressBar(static_cast<float>(++MemLoadState) * 0.25f);
}
