#include "features/formation/battle_ready_bar.h"

#include "features/item/inventory_mngr.h"
#include "player/soldier_data_manager.h"

void CGUIBattleReadyBar::ArenaSetData(const CSoldierDataBase& soldier, eFormationSlot slot) {
    set(soldier);
    check->show(roster().FindFormation(soldier.MemServerId, slot));
    lock->show(inventory().MemLockList.contains(soldier.MemServerId));
}

void CGUIBattleReadyBar::BuringCrusadeData(const CSoldierDataBase& soldier, eFormationSlot slot, float hp) {
    ArenaSetData(soldier, slot);
    hitPoints(hp);
}

// Not called by the game

void CGUIBattleReadyBar::SetData(std::int64_t pk, eFormationSlot slot) {
    const auto soldier = roster().FindSoldierPKData(pk);
    soldier ? ArenaSetData(*soldier, slot) : setEmpty();
}

void CGUIBattleReadyBar::TownSetData(const CSoldierDataBase& soldier, eFormationSlot firstWave) {
    ArenaSetData(soldier, firstWave);
    if (!check->shown()) ArenaSetData(soldier, static_cast<eFormationSlot>(static_cast<int>(firstWave) + 1));
}
