#include "features/item/inventory/inven_equip_bar.h"

#include "features/item/inventory_mngr.h"
#include "player/item_inventory_data_mgr.h"

void CNGUIInvenEquip_Bar::SetData(ItemPtr data, OnClick tapped, int index) {
    MemData = std::move(data);
    onClick(std::move(tapped));
    if (!MemData) return index < ownItems().ItemInvenCount ? setEmpty() : setLocked();
    set(*MemData);
    chosen->show(MemData->ItemPk == inventory().MemSelectItem());
    newMark->show(MemData->NewItem);
}
