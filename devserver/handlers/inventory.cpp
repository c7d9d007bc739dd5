// The leader, the sale of soldiers, and more places for soldiers and items.
#include "devserver/handler.h"
#include "devserver/rules.h"

namespace Server {
namespace {
constexpr int placesAtOnce = 5;  // promised by the texts 883 and 892

C2G_SOLDIER_CHANGELEADER_ACK changeLeader(World&, User& user, const C2G_SOLDIER_CHANGELEADER_REQ& request) {
    user.own().leadersoldier_pk = soldierOf(user, request.SoldierPK).soldier_pk;
    return {.SoldierPK = request.SoldierPK};
}

// Sells soldiers together with the items that they wear.
template <class Ack>
Ack sell(World& world, User& user, const std::vector<Key>& soldiers) {
    require(!soldiers.empty(), ERR_SOLDIER_SALE_SOLDIERCOUNT_EMPTY);
    require(std::ssize(soldiers) <= rule(4953), ERR_SOLDIER_SALE_SOLDIERCOUNT_TOMUCH);
    Ack ack;
    for (const Key pk : soldiers) {
        const auto soldier = soldierOf(user, pk);
        const auto& kind = soldierKind(soldier.soldier_code);
        const auto gold = tables().GetSoldierSellGold(kind.MemRank, soldier.enchant);
        ack.ChangeMoney = grant(world, user, {Goods::gold, gold}).total;
        ack.ChangeAurelLight = grant(world, user, {Goods::aurelLight, kind.MemAurelLight}).total;
        ack.SaleSoldierList.push_back(dismiss(user, pk));
    }
    return ack;
}

C2G_SOLDIER_SALE_ACK sellOne(World& world, User& user, const C2G_SOLDIER_SALE_REQ& request) {
    return sell<C2G_SOLDIER_SALE_ACK>(world, user, {request.SaleSoldierPK});
}

C2G_SOLDIER_SALE_MULTI_ACK sellSeveral(World& world, User& user, const C2G_SOLDIER_SALE_MULTI_REQ& request) {
    return sell<C2G_SOLDIER_SALE_MULTI_ACK>(world, user, request.SaleSoldierPK);
}

template <class Ack>
Ack buyPlaces(World& world, User& user, std::int16_t& places, int max, ERR_CODE atLimit) {
    require(places < max, atLimit);
    pay(world, user, Goods::crystals, rule(2724, {double(places)}));
    places = static_cast<std::int16_t>(std::min(places + placesAtOnce, max));
    return {0, places, user.own().cash, user.own().buycash};
}

C2G_USER_SOLDIERINVEN_UPGRADE_ACK buySoldierPlaces(World& world, User& user, const C2G_USER_SOLDIERINVEN_UPGRADE_REQ&) {
    return buyPlaces<C2G_USER_SOLDIERINVEN_UPGRADE_ACK>(world, user, user.own().mercenary_inven, rule(4057),
                                                        ERR_SOLDIERINVEN_ISMAX);
}

C2G_USER_ITEMINVEN_UPGRADE_ACK buyItemPlaces(World& world, User& user, const C2G_USER_ITEMINVEN_UPGRADE_REQ&) {
    return buyPlaces<C2G_USER_ITEMINVEN_UPGRADE_ACK>(world, user, user.own().item_inven, rule(4058),
                                                     ERR_ITEMINVEN_ISMAX);
}

const Handler handlers[] = {changeLeader, sellOne, sellSeveral, buySoldierPlaces, buyItemPlaces};
}
}
