#include "features/item/inventory/inven_soldier_bar.h"

#include "features/item/inventory_mngr.h"
#include "player/in_formation.h"
#include "player/soldier_data_manager.h"

void CNGUIInvenSoldier_Bar::SetData(SoldierPtr data, OnClick tapped, bool visit) {
    toBuy = !visit && index >= roster().MemMaxSoldierCount;
    MemSoldierData = toBuy ? nullptr : std::move(data);
    onClick(std::move(tapped));
    if (!MemSoldierData) return toBuy ? setLocked() : setEmpty();

    const auto pk = MemSoldierData->MemServerId;
    set(*MemSoldierData);
    chosen->show(pk == inventory().MemSelectID());
    leader->show(roster().LeaderYtoN(pk));
    newMark->show(MemSoldierData->MemNew);
    entry->show(standsInFormation(pk));
    lock->show(inventory().MemLockList.contains(pk));
}
