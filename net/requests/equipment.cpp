#include "net/server_manager.h"
#include "protocol/records.h"

void ServerManager::SendItemEquip(std::int64_t soldier, std::int64_t item, int equipType) {
    Ask(C2G_ITEM_EQUIP_REQ{.SoldierPK = soldier, .ItemPK = item, .EquipType = static_cast<std::int8_t>(equipType)});
}

void ServerManager::SendItmSale(std::int64_t item) { Ask(C2G_ITEM_SALE_REQ{.SaleItemPK = item}); }

void ServerManager::SendListItmSale(const Keys& items) { Ask(C2G_ITEM_SALE_MULTI_REQ{.SaleItemPK = items}); }

void ServerManager::SendCombinationMat(int itemCode) {
    Ask(C2G_MATERIALITEM_COMBINE_REQ{.ItemCode = itemCode, .Check = 1});
}
