#include "features/item/requests.h"

#include "net/server_manager.h"
#include "protocol/records.h"

void SendItemEquip(std::int64_t soldier, std::int64_t item, int equipType) {
    server().Ask(
        C2G_ITEM_EQUIP_REQ{.SoldierPK = soldier, .ItemPK = item, .EquipType = static_cast<std::int8_t>(equipType)});
}

void SendItmSale(std::int64_t item) { server().Ask(C2G_ITEM_SALE_REQ{.SaleItemPK = item}); }

void SendListItmSale(const std::vector<std::int64_t>& items) {
    server().Ask(C2G_ITEM_SALE_MULTI_REQ{.SaleItemPK = items});
}

void SendCombinationMat(int itemCode) { server().Ask(C2G_MATERIALITEM_COMBINE_REQ{.ItemCode = itemCode, .Check = 1}); }
void ChangeLeaderReq(std::int64_t soldier) { server().Ask(C2G_SOLDIER_CHANGELEADER_REQ{.SoldierPK = soldier}); }

void SingleSoliderSale(std::int64_t soldier) { server().Ask(C2G_SOLDIER_SALE_REQ{.SaleSoldierPK = soldier}); }
void ListSoliderSale(const std::vector<std::int64_t>& soldiers) {
    server().Ask(C2G_SOLDIER_SALE_MULTI_REQ{.SaleSoldierPK = soldiers});
}

void SendSoldierInvenAdd() { server().Ask(C2G_USER_SOLDIERINVEN_UPGRADE_REQ{.Check = 1}); }
void SendItemInvenAdd() { server().Ask(C2G_USER_ITEMINVEN_UPGRADE_REQ{.Check = 1}); }
void SendItemEnchant(std::int64_t item, const std::vector<std::int64_t>& materials) {
    server().Ask(C2G_ITEM_ENCHANT_REQ{.EnchantItemPK = item, .MaterialItemPKList = materials});
}

void SendItemUpGrade(std::int64_t item, int type) {
    server().Ask(C2G_ITEM_ADVANCE_REQ{.ItemPK = item, .Type = static_cast<std::int8_t>(type)});
}

void SendItemProduce(int type, std::int64_t first, std::int64_t second, std::int64_t stones, std::int64_t moreStones) {
    server().Ask(C2G_ITEM_PRODUCE_REQ{static_cast<std::int8_t>(type), first, second, stones, moreStones});
}
