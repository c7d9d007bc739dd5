// Soldiers put items on and take them off. Also the sale of items, and the combining of stones.
#include "data/unequip_cost.h"
#include "devserver/handler.h"
#include "devserver/rules.h"

namespace Server {
namespace {
constexpr int takeOffOffset = 10;  // added to EquipType in a request to take an item off
enum Outcome : std::uint8_t { putOn = 1, replaced, takenOff };

SItemData& unwornItem(User& user, Key pk) {
    auto& item = itemOf(user, pk);
    require(!item.equiped_soldier, ERR_ITEM_EQUIPED_OTHERCHAR);
    return item;
}

void destroy(User& user, Key pk) {
    std::erase_if(user.data.ItemDataList, [pk](auto& item) { return item.item_pk == pk; });
}

// Puts an item on a soldier. The item that was worn in its place is destroyed.
C2G_ITEM_EQUIP_ACK wear(User& user, const C2G_ITEM_EQUIP_REQ& request) {
    auto& item = unwornItem(user, request.ItemPK);
    const auto& kind = itemKind(item.item_code);
    require(kind.IsEquip() && kind.LimitEnchant > 0 && static_cast<int>(kind.Type) + 1 == request.EquipType,
            ERR_ITEM_ISERROR);
    Key lost = 0;
    for (auto& worn : wornBy(user, request.SoldierPK))
        if (worn.equiped_type == request.EquipType) lost = worn.item_pk;
    item.equiped_soldier = request.SoldierPK;
    item.equiped_type = request.EquipType;
    destroy(user, lost);
    return {.ResultType = lost ? replaced : putOn,
            .ChangeItemPK = request.ItemPK,
            .DeleteItemPK = lost,
            .SoldierPK = request.SoldierPK,
            .EquipType = request.EquipType};
}

C2G_ITEM_EQUIP_ACK takeOff(World& world, User& user, const C2G_ITEM_EQUIP_REQ& request) {
    auto& item = itemOf(user, request.ItemPK);
    require(item.equiped_soldier == request.SoldierPK && item.equiped_type + takeOffOffset == request.EquipType,
            ERR_ITEM_UNEQUIP_NOEQUIP_OR_NOTSOLDIER);
    requireRoom(user, 0, 1);
    const auto light = pay(world, user, Goods::aurelLight, unequipCost(itemKind(item.item_code)));
    item.equiped_soldier = 0;
    item.equiped_type = 0;
    return {.ResultType = takenOff,
            .ChangeItemPK = request.ItemPK,
            .SoldierPK = request.SoldierPK,
            .ChangeAurelLight = light};
}

C2G_ITEM_EQUIP_ACK equip(World& world, User& user, const C2G_ITEM_EQUIP_REQ& request) {
    soldierOf(user, request.SoldierPK);
    return request.EquipType > takeOffOffset ? takeOff(world, user, request) : wear(user, request);
}

// Returns the user's new total of gold.
std::int32_t sell(World& world, User& user, const std::vector<Key>& items) {
    require(!items.empty(), ERR_ITEM_SALE_ITEMCOUNT_EMPTY);
    require(std::ssize(items) <= rule(4953), ERR_ITEM_SALE_ITEMCOUNT_TOMUCH);
    std::int32_t gold = 0;
    for (const Key pk : items) {
        gold += itemKind(unwornItem(user, pk).item_code).SellGold;
        destroy(user, pk);
    }
    return grant(world, user, {Goods::gold, gold}).total;
}

C2G_ITEM_SALE_ACK sellOne(World& world, User& user, const C2G_ITEM_SALE_REQ& request) {
    return {.SaleItemPK = request.SaleItemPK, .ChangeMoney = sell(world, user, {request.SaleItemPK})};
}

C2G_ITEM_SALE_MULTI_ACK sellSeveral(World& world, User& user, const C2G_ITEM_SALE_MULTI_REQ& request) {
    return {.SaleItemPK = request.SaleItemPK, .ChangeMoney = sell(world, user, request.SaleItemPK)};
}

C2G_MATERIALITEM_COMBINE_ACK combine(World& world, User& user, const C2G_MATERIALITEM_COMBINE_REQ& request) {
    const auto& kind = require(tables().GetItemData(request.ItemCode), ERR_ITEM_ISNOTINEXCELDATABASE);
    require(kind.UpGradeValue >= 1 && kind.UpGradeID, ERR_ITEM_RACIPE_ISNOTFOUNT);
    const auto used = payStones(user, request.ItemCode, kind.UpGradeValue, ERR_ITEM_NOTENOUGH_COUNT);
    const auto gold = pay(world, user, Goods::gold, kind.UpGradeGold);
    const auto made = gainStones(world, user, static_cast<std::int32_t>(kind.UpGradeID), 1);
    return {.MaterialItemDataList = {used, made}, .ChangeMoney = gold};
}

const Handler handlers[] = {equip, sellOne, sellSeveral, combine};
}
}
