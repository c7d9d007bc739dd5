// Cheats for developers: see World::cheaters. They give nothing that a player couldn't have. Cheats for the data of a
// single feature are among that feature's handlers.
#include "data/soldier_growth.h"
#include "devserver/handler.h"
#include "devserver/keys.h"
#include "devserver/rules.h"
#include "devserver/story.h"

namespace Server {
namespace {
constexpr std::int64_t maxMoney = 99'999'999;
constexpr int cheatedSiegeKeys = 10;

bool canBeOwned(const MercenaryBase& kind) {
    using enum eMercenaryBattleType;
    return kind.MemSoldierType != eEnemy && kind.MemSoldierType != eWorldBoss && kind.MemSoldierType != eSiege;
}

C2G_CHEAT_SOLDIER_ACK cheatSoldier(World& world, User& user, const C2G_CHEAT_SOLDIER_REQ& request) {
    const auto* kind = tables().GetMercenaryData(request.SoldierCode);
    require(kind && canBeOwned(*kind), ERR_SOLDIER_ISNOTINEXCELDATABASE);
    const int level = request.SoldierLevel == 0 ? 1 : request.SoldierLevel;
    require(level >= 1 && level <= std::min(user.own().level, Growth::baseEnchantCap), ERR_CHEAT_SOLDIERLEVEL_ISOVER);
    require(request.SoldierEnchant >= 0 && request.SoldierEnchant <= Growth::baseEnchantCap,
            ERR_CHEAT_SOLDIERENCHANT_ISOVER);
    auto& soldiers = user.data.SoldierDataList;
    require(std::ssize(soldiers) < user.own().mercenary_inven, ERR_CHEAT_SOLDIERCOUNT_ISMAX);
    return {.SoldierData =
                soldiers.emplace_back(makeSoldier(request.SoldierCode, world.nextPk(), level, request.SoldierEnchant))};
}

// Sets an option of an item. Refuses the request unless `choices` has this stat with a range that includes the value.
// Value 0 leaves the option out.
void setOption(std::uint32_t choices, std::int32_t wantedStat, std::int32_t wantedValue, std::int32_t& stat,
               std::int32_t& value) {
    const auto fits = [&](const CItemOpData* option) {
        return static_cast<int>(option->Option) == wantedStat && option->NinValue <= wantedValue &&
               wantedValue <= option->MaxValue;
    };
    require(!wantedValue || std::ranges::any_of(tables().GetItemOptionDictionary(choices), fits),
            ERR_CHEAT_ITEMOPTION_FAIL);
    stat = wantedValue ? wantedStat : 0;
    value = wantedValue;
}

C2G_CHEAT_ITEM_ACK cheatItem(World& world, User& user, const C2G_CHEAT_ITEM_REQ& request) {
    const auto* kind = tables().GetItemData(request.ItemCode);
    const bool isSingle = kind && (kind->IsEquip() || kind->IsSkillBook());
    require(kind && request.ItemType == isSingle, ERR_CHEAT_ITEMTYPE_FAIL);
    if (!isSingle) {
        require(request.ItemCount > 0, ERR_CHEAT_ITEMCOUNT_ISOVER);
        return {.MaterialItemData = gainStones(world, user, request.ItemCode, request.ItemCount)};
    }
    require(request.ItemCount == 1, ERR_CHEAT_ITEMCOUNT_ONLYONE);
    require(request.ItemEnchant >= 0 && std::cmp_less_equal(request.ItemEnchant, kind->LimitEnchant),
            ERR_CHEAT_SOLDIERENCHANT_ISOVER);
    const auto inBag = std::ranges::count(user.data.ItemDataList, 0, &SItemData::equiped_soldier);
    require(inBag < user.own().item_inven, ERR_CHEAT_ITEMCOUNT_ISMAX);

    auto& item = user.data.ItemDataList.emplace_back(makeItem(request.ItemCode, world.nextPk()));
    setEnchant(item, request.ItemEnchant);
    const auto choices = kind->IsEquip() ? std::array{kind->StatValue1, kind->StatValue2, kind->StatValue3}
                                         : std::array<std::uint32_t, 3>{};
    setOption(choices[0], request.ItemMainOption, request.ItemMainValue, item.mainoption, item.mainvalue);
    setOption(choices[1], request.ItemSub1Option, request.ItemSub1Value, item.suboption1, item.suboption1value);
    setOption(choices[2], request.ItemSub2Option, request.ItemSub2Value, item.suboption2, item.suboption2value);
    return {.ItemData = item};
}

// Adds places for soldiers or items. The game ignores the response to this cheat, so this also sends the response to a
// purchase.
template <class Ack>
std::int32_t addPlaces(World& world, User& user, std::int16_t& places, std::int32_t more, int max, ERR_CODE atLimit) {
    require(more >= 0, ERR_CHEAT_MONEY_ISDOWN);
    require(places < max, atLimit);
    places = static_cast<std::int16_t>(std::min<std::int64_t>(std::int64_t{places} + more, max));
    world.send(user, Ack{0, places, user.own().cash, user.own().buycash});
    return places;
}

std::int32_t addMoney(World& world, User& user, Goods goods, std::int64_t more) {
    const auto wanted = grant(world, user, {goods, 0}).total + more;
    require(wanted >= 0, ERR_CHEAT_MONEY_ISDOWN);
    require(wanted <= maxMoney, ERR_CHEAT_MONEY_ISOVER);
    return more < 0 ? pay(world, user, goods, -more)
                    : grant(world, user, {goods, static_cast<std::int32_t>(more)}).total;
}

C2G_CHEAT_MONEY_ACK cheatMoney(World& world, User& user, const C2G_CHEAT_MONEY_REQ& request) {
    using enum Goods;
    constexpr int soldierPlaces = 5, itemPlaces = 6;
    constexpr std::array kinds{nothing, gold,           honor,  crystals, keys,      nothing,
                               nothing, boughtCrystals, medals, trophies, aurelLight};
    C2G_CHEAT_MONEY_ACK ack{.MoneyType = request.MoneyType};
    if (request.MoneyType == soldierPlaces) {
        ack.Money = addPlaces<C2G_USER_SOLDIERINVEN_UPGRADE_ACK>(world, user, user.own().mercenary_inven, request.Money,
                                                                 rule(4057), ERR_SOLDIERINVEN_ISMAX);
    } else if (request.MoneyType == itemPlaces) {
        ack.Money = addPlaces<C2G_USER_ITEMINVEN_UPGRADE_ACK>(world, user, user.own().item_inven, request.Money,
                                                              rule(4058), ERR_ITEMINVEN_ISMAX);
    } else {
        require(request.MoneyType > 0 && request.MoneyType < std::ssize(kinds), ERR_CHEAT_ITEMTYPE_FAIL);
        ack.Money = addMoney(world, user, kinds[request.MoneyType], request.Money);
    }
    return ack;
}

// Sets the level, but leaves the number of keys as it was, whatever the new level's limit is.
C2G_CHEAT_LEVEL_ACK cheatLevel(World& world, User& user, const C2G_CHEAT_LEVEL_REQ& request) {
    const int keys = keysOf(user, world.now).key_count;
    require(setLevel(user, request.Level), ERR_CHEAT_CHARACTERLEVEL_ISOVER);
    setKeys(user, KeyKind::dungeon, keys, world.now);
    return {.Level = user.own().level, .Exp = user.own().exp};
}

C2G_CHEAT_VIP_LEVEL_ACK cheatVip(World& world, User& user, const C2G_CHEAT_VIP_LEVEL_REQ& request) {
    require(setVipLevel(user, request.Level), ERR_CHEAT_VIPLEVEL_OVER);
    return {.Level = request.Level, .Exp = user.own().vip_exp, .KeyMaxtime = keysOf(user, world.now).key_Max_time};
}

// Wins a stage without stars, since the response can't carry their new total.
C2G_CHEAT_DUNGEON_ACK cheatStage(World& world, User& user, const C2G_CHEAT_DUNGEON_REQ& request) {
    require(request.DungeonID != 0, ERR_CHEAT_DUNGEON_IS_ALLCLEAR);
    require(Story::isStage(request.DungeonID) && !Story::isHell(request.DungeonID), ERR_CHEAT_DUNGEONID_FAIL);
    return {.DungeonData = Story::recordWin(user, request.DungeonID, 0, 0, world.now, [&] { return world.nextPk(); })};
}

C2G_CHEAT_CARAT_ACCRUE_ACK cheatPurchases(World&, User& user, const C2G_CHEAT_CARAT_ACCRUE_REQ& request) {
    require(request.AccrueCarat >= 0, ERR_CHEAT_MONEY_ISDOWN);
    user.data.CaratAccrue = request.AccrueCarat;
    return {.AccrueCarat = request.AccrueCarat};
}

C2G_CHEAT_SIEGEKEY_RESET_ACK cheatSiegeKeys(World& world, User& user, const C2G_CHEAT_SIEGEKEY_RESET_REQ&) {
    setKeys(user, KeyKind::siege, cheatedSiegeKeys, world.now);
    return {.KeyData = keysOf(user, world.now)};
}

// Dismisses all soldiers but the leader and those who wear items: the response can't say that the items are gone too.
C2G_CHEAT_SOLDIER_DELETE_ACK cheatDismissSoldiers(World&, User& user, const C2G_CHEAT_SOLDIER_DELETE_REQ&) {
    C2G_CHEAT_SOLDIER_DELETE_ACK ack;
    for (auto& soldier : std::vector(user.data.SoldierDataList))
        if (soldier.soldier_pk == user.own().leadersoldier_pk || !wornBy(user, soldier.soldier_pk).empty())
            ack.SoldierList.push_back(soldier.soldier_pk);
        else
            dismiss(user, soldier.soldier_pk);
    return ack;
}

const Handler handlers[] = {cheatSoldier, cheatItem,      cheatMoney,     cheatLevel,          cheatVip,
                            cheatStage,   cheatPurchases, cheatSiegeKeys, cheatDismissSoldiers};
}
}
