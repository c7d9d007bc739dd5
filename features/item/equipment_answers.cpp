#include "features/item/inventory/soldier_sell_popup.h"
#include "features/item/inventory_mngr.h"
#include "features/item/material/combination_material.h"
#include "features/item/material/material_storage_ui.h"
#include "net/answer.h"
#include "player/item_inventory_data_mgr.h"
#include "player/player_manager.h"
#include "ui/open_window.h"

namespace {
void equipped(const C2G_ITEM_EQUIP_ACK& ack) {
    enum { putOn = 1, replaced };
    if (ack.ResultType == putOn || ack.ResultType == replaced) {
        if (const auto item = ownItems().GetItem(ack.ChangeItemPK)) {
            ownItems().DeleteItem(ack.ChangeItemPK);
            ownItems().AddNewEquipItem(*item, ack.SoldierPK, ack.EquipType, false);
        }
        if (ack.ResultType == replaced) ownItems().DeleteEquipItem(ack.SoldierPK, ack.DeleteItemPK);
    } else {  // the item was taken off, which costs Aurel light
        if (const auto item = ownItems().GetEquipItemData(ack.ChangeItemPK, ack.SoldierPK)) {
            ownItems().DeleteEquipItem(ack.SoldierPK, ack.ChangeItemPK);
            item->EquipPk = 0;
            item->EquipPart = 0;
            item->NewItem = false;
            ownItems().AddNewItem(item);
        }
        CPlayerManager::GetInst().PlayerAurelLight(ack.ChangeAurelLight);
    }
    inventory().EquipUpdate();
}
const Answer<C2G_ITEM_EQUIP_ACK> equip{equipped};

const Answer<C2G_ITEM_SALE_ACK> sale{[](const auto& ack) { inventory().ItemSale_Ack(ack); }};

void saleRefused(const C2G_ITEM_SALE_MULTI_ACK& ack) {
    server().ErrorPopup(ack.Result);
    if (auto* popup = findBuiltWindow<CInvenSoldierSell_Popup>("CInvenSoldierSell_Popup")) popup->ReUpdate();
}
const Answer<C2G_ITEM_SALE_MULTI_ACK> saleOfSeveral{[](const auto& ack) { inventory().ItemSaleNULTI_Ack(ack); },
                                                    saleRefused};

// MaterialItemDataList holds two stacks with their new counts: the materials that were paid, then the material made.
void combined(const C2G_MATERIALITEM_COMBINE_ACK& ack) {
    ownItems().AddMaterialItemList(ack.MaterialItemDataList);
    CPlayerManager::GetInst().PlayerGold(ack.ChangeMoney);
    const auto made = ack.MaterialItemDataList.size() >= 2 ? ack.MaterialItemDataList[1].item_code : 0;
    if (auto* storage = findOpenWindow<CUIMaterialStorageUI>("CUIMaterialStorageUI"))
        made ? storage->CompleteMaterial(made) : storage->UpdateMaterial();
    if (auto* panel = findOpenWindow<NGUICombinationMaterial>("NGUICombinationMaterial"))
        made ? panel->CombinationCompleteAck(made) : panel->ReFresh();
}
const Answer<C2G_MATERIALITEM_COMBINE_ACK> combination{combined};
}
