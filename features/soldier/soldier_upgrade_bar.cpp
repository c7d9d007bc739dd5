#include "features/item/inventory_mngr.h"
#include "features/soldier/soldier_upgrade.h"
#include "player/in_formation.h"
#include "ui/window_manager.h"

void CNGUISoldierUpgrade_Bar::SetData(const CSoldierDataBase& soldier, const ISoldierUpgradeLeftWin& panel,
                                      OnClick tapped) {
    const auto pk = soldier.MemServerId;
    set(soldier);
    dim(!panel.Active(soldier));
    panel.mark(*this, soldier);
    entry->show(standsInFormation(pk));
    lock->show(inventory().MemLockList.contains(pk));
    onClick(std::move(tapped));
    object().onHold([pk] { windows().OpenWindow("CGUISoldierInfoPopup", pk); });
}

void CNGUISoldierUpgrade_Bar::SetEmptyData() {
    setEmpty();
    onClick({});
    object().onHold({});
}
