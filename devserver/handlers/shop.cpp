// The shop: offers for the game's currencies and for real money, the mileage of summons, and the monthly pass.
#include <cmath>

#include "data/shop_rules.h"
#include "devserver/handler.h"
#include "devserver/keys.h"
#include "devserver/rules.h"
#include "engine/log.h"

using namespace Common;
using std::chrono::days, std::chrono::hours;

namespace Server {
namespace {
constexpr int firstShopList = 3;  // lists 1 and 2 belong to the summon shop, and don't change with events
constexpr std::uint32_t monthlyPass = 17500;
constexpr std::int32_t freeSummon = 3000;
constexpr hours freeSummonInterval{24};
constexpr std::int64_t summonLesson = 4;  // bit of `sidetutorial` for the lesson about the first summon
constexpr std::uint32_t mileageRank = 5;  // rank of the soldier that mileage buys

// Offers and their limits

const CMainShopData& currentOffer(const World& world, std::uint32_t index) {
    const auto& offer = require(tables().GetShopData_byCode(index), ERR_SHOPBASE_NONEXISTENT);
    if (offer.TabIndex < firstShopList) return offer;
    const auto* event = world.event(EVENT_TYPE::SHOP);
    const auto shown = tables().GetShopData(offer.TabIndex, event ? static_cast<std::uint32_t>(event->value) : 1,
                                            world.event(EVENT_TYPE::GOLDENWEEK) != nullptr);
    return *require(find(shown, &CMainShopData::StoreIndex, index), ERR_SHOPBASE_NONEXISTENT);
}

void countPurchase(User& user, const ShopOffer& offer) {
    const auto index = static_cast<std::int32_t>(offer.StoreIndex);
    auto* bought = find(user.data.ShopList, &SShopData::shop_index, index);
    if (!bought) bought = &user.data.ShopList.emplace_back(SShopData{0, index, static_cast<int>(offer.CostType)});
    require(offer.LimitSchedule == ShopLimitSchedule::none || bought->count < offer.BuyLimit, ERR_SHOP_ALREADY_BUY);
    ++bought->count;
}

// Resets purchase limits. The whole entry is deleted, since the game takes any entry for a purchase.
const NewDay resetPurchaseLimits{[](World& world, User& user, Day day) {
    const auto last = world.now - days(day.passed);
    std::erase_if(user.data.ShopList,
                  [&](auto& bought) { return Shop::isLimitReset(bought.shop_index, last, world.now); });
    auto& freeFrom = user.data.ShopTimeBuy.cashsoldiertime;
    freeFrom = std::min(freeFrom, world.now + freeSummonInterval);  // in case the clock was far ahead
}};

SShopTimeBuy freeTimes(const User& user) {
    return {.cashsoldier_index = freeSummon, .cashsoldiertime = user.data.ShopTimeBuy.cashsoldiertime};
}

const FillIn fillShopData{[](const World&, const User& user, C2G_USER_DATA_ACK& data) {
    data.ShopTimeBuy = freeTimes(user);
    if (const auto package = tables().GetPremiumIdxData(Shop::expPackage); !package.empty())
        data.EXPPackageCount = package[0]->BuyLimit;
}};

// Purchases with the game's own currencies

Goods currencyOf(const ShopOffer& offer) {
    switch (offer.CostType) {
        case ShopCostType::Cash: return Goods::crystals;
        case ShopCostType::Gold: return Goods::gold;
        case ShopCostType::Honor: return Goods::honor;
        case ShopCostType::ArenaPoint: return Goods::medals;
        case ShopCostType::Trophy: return Goods::trophies;
        case ShopCostType::AurelLight: return Goods::aurelLight;
        default: throw Refusal(ERR_SHOPBASE_NONEXISTENT);
    }
}

Gift goodsOf(const ShopOffer& offer) {
    const auto draws = Shop::drawsOf(offer.ItemType);
    if (draws.soldiers) return {Goods::summon, draws.soldiers, offer.ItemValue};
    if (draws.items) return {Goods::chest, draws.items, offer.ItemValue};
    switch (offer.ItemType) {
        case ShopItemType::Gold: return {Goods::gold, offer.ItemValue + offer.Bonus};
        case ShopItemType::Key: return {Goods::keys, offer.ItemValue + offer.Bonus};
        case ShopItemType::WeekTicket: return {Goods::tickets, offer.ItemValue + offer.Bonus};
        case ShopItemType::MatrialCode: return {Goods::item, 1, offer.ItemValue};
        default: throw Refusal(ERR_SHOPBASE_NONEXISTENT);
    }
}

void recordSummon(World& world, User& user, const SSoldierData& soldier) {
    count(world, user, Deed::summon);
    announce(world, user, Gain::SOLDIER_GET_SUMMON, soldier.soldier_code);
}

// Draws the soldier of a player's first summon. It is one that the player doesn't have yet, so that it can stand in the
// formation beside the others.
Gift drawNewSoldier(World& world, const User& user, const Gift& gift) {
    const auto isOwned = [&](const Gift& one) {
        return std::ranges::any_of(user.data.SoldierDataList, [&](auto& soldier) {
            return soldierKind(soldier.soldier_code).MemEName == soldierKind(one.code).MemEName;
        });
    };
    auto found = drawGift(world.dice, gift);
    for (int tries = 0; isOwned(found) && tries < 50; ++tries) found = drawGift(world.dice, gift);
    return found;
}

C2G_SHOP_BUY_ACK buy(World& world, User& user, const C2G_SHOP_BUY_REQ& request) {
    const auto& offer = currentOffer(world, request.ShopIndex);
    const auto currency = currencyOf(offer);
    const auto draws = Shop::drawsOf(offer.ItemType);
    countPurchase(user, offer);
    requireRoom(user, draws.soldiers, draws.items);

    std::int32_t price = 0;
    if (request.FreeBuy) {
        auto& freeFrom = user.data.ShopTimeBuy.cashsoldiertime;
        require(request.ShopIndex == freeSummon && freeFrom <= world.now, ERR_NOT_FREESHOP_TIME);
        freeFrom = world.now + freeSummonInterval;
    } else {
        price = static_cast<std::int32_t>(std::ceil(Shop::price(offer, user.flags.PlayEventFlags)));
    }
    const auto left = pay(world, user, currency, price);
    if (draws.soldiers && currency == Goods::crystals) user.own().mileage += price;

    const auto gift = goodsOf(offer);
    const bool first = draws.soldiers == 1 && !(user.own().sidetutorial & summonLesson);
    const auto got = grant(world, user, first ? drawNewSoldier(world, user, gift) : gift);
    for (auto& soldier : got.soldiers) recordSummon(world, user, soldier);
    // Marks the lesson as finished: if it was shown later, it would lead to a summon that isn't free.
    if (draws.soldiers) user.own().sidetutorial |= summonLesson;
    for (auto& item : got.items) announce(world, user, Gain::ITEM_GET_SUMMON, item.item_code);

    C2G_SHOP_BUY_ACK ack{.Store_Index = request.ShopIndex,
                         .Type = static_cast<int>(offer.ItemType),
                         .Value = got.total,
                         .SoldierDataList = got.soldiers,
                         .ItemDataList = got.items,
                         .Cost_Type = static_cast<int>(offer.CostType),
                         .Cost_Value = gift.goods == currency ? got.total : left,
                         .BuyCost_Value = user.own().buycash,
                         .ShopTimeBuy = freeTimes(user),
                         .ChangeMileage = user.own().mileage};
    if (got.stack.itemcount) ack.MaterialItemList = {got.stack};
    return ack;
}

C2G_MILEAGE_BUY_ACK spendMileage(World& world, User& user, const C2G_MILEAGE_BUY_REQ&) {
    require(user.own().mileage >= Shop::mileageGoal(), ERR_USER_WANT_MILEAGEPOINT);
    requireRoom(user, 1, 0);
    user.own().mileage = 0;
    const auto soldier = gainSoldier(world, user, drawSoldier(world.dice, mileageRank));
    recordSummon(world, user, soldier);
    return {.SoldierData = soldier};
}

C2G_CARAT_PACK_BUY_ACK buyCaratPack(World& world, User& user, const C2G_CARAT_PACK_BUY_REQ& request) {
    const auto pack = tables().MemCaratPackData.group(request.index);
    require(!pack.empty(), ERR_SHOPBASE_NONEXISTENT);
    require(user.own().level >= pack[0]->Level, ERR_BUY_LEVEL_LACK);
    pay(world, user, Goods::crystals, pack[0]->Cost);
    for (auto* row : pack) sendMail(world, user, row->RewardCode);
    return {.Carat = user.own().cash, .BuyCarat = user.own().buycash};
}

// Purchases for real money. This server delivers them without a payment.

constexpr hours addedAtLogin{1};  // the game adds this to the end of the pass that it gets
DateTime passEnd(const User& user) { return user.data.MonthPaymentDay + addedAtLogin; }

// Mails the monthly pass's reward for each day, also for days on which the player was offline. The purchase itself has
// brought the first day's reward.
const NewDay payMonthlyPass{[](World& world, User& user, Day day) {
    const auto* pass = tables().GetShopData_byCode(monthlyPass);
    auto& end = user.data.MonthPaymentDay;
    end = std::min(end, world.now + Shop::passDuration - addedAtLogin);  // in case the clock was ahead
    const auto bought = (passEnd(user) - Shop::passDuration).day();
    const auto firstDayWithout = bought + std::chrono::ceil<days>(Shop::passDuration);
    const auto unpaid = std::min<int>(day.passed, (world.now.day() - bought).count());  // in case the clock was behind
    for (int ago = unpaid - 1; pass && ago >= 0 && world.now.day() - days(ago) < firstDayWithout; --ago)
        sendMail(world, user, pass->ItemValue);
}};

void requireAvailable(const World& world, User& user, std::uint32_t package) {
    const auto index = static_cast<std::int32_t>(package);
    if (package >= Shop::firstGlobalPack && package <= Shop::lastGlobalPack) {
        require(package == Shop::firstGlobalPack || find(user.data.ShopList, &SShopData::shop_index, index - 1),
                ERR_SHOP_ERROR);
        user.own().premiumcode = index;
    }
    if (package >= Shop::firstNewcomerPack && package <= Shop::lastNewcomerPack)
        require(world.now < user.own().new_package_time, ERR_SHOP_TIMEOVER);
}

// Delivers a purchase. Everything except crystals is mailed, since the response has room only for crystals.
void deliver(World& world, User& user, const ShopOffer& row) {
    if (row.ItemType == ShopItemType::Cash) {
        grant(world, user, {Goods::boughtCrystals, row.ItemValue + row.Bonus});
        user.data.CaratAccrue += row.ItemValue + row.Bonus;
        return;
    }
    if (row.ItemType == ShopItemType::Monthly) {
        require(passEnd(user) <= world.now, ERR_SHOP_ALREADY_BUY);
        user.data.MonthPaymentDay = world.now + Shop::passDuration - addedAtLogin;
    }
    sendMail(world, user, row.ItemValue);
}

void gainVipExp(SUserData& own, int points) {
    const auto& levels = tables().MemVipExpData;
    own.vip_exp += points;
    while (levels.contains(own.vip_level + 1) && own.vip_exp >= levels.find(own.vip_level)->Point) ++own.vip_level;
}

C2G_SHOP_CASH_BUY_ACK buyForMoney(World& world, User& user, const C2G_SHOP_CASH_BUY_REQ& request) {
    const std::uint32_t index = request.ShopIndex;
    const auto package = tables().GetPremiumIdxData(index);
    std::vector<const ShopOffer*> rows(package.begin(), package.end());
    if (rows.empty()) rows.push_back(&currentOffer(world, index));
    const auto& offer = *rows.front();
    require(Shop::costsRealMoney(offer.CostType) && !Shop::packRow(index), ERR_SHOPBASE_NONEXISTENT);
    countPurchase(user, offer);
    requireAvailable(world, user, index);

    std::vector<SShop> delivered;
    if (index == Shop::growthPackage)
        sendMail(world, user, require(tables().MemGrowPackageData.find(1), ERR_SHOPBASE_NONEXISTENT).RewardCode);
    else
        for (auto* row : rows) {
            deliver(world, user, *row);
            delivered.push_back({.Store_Index = request.ShopIndex,
                                 .Cost_Type = static_cast<int>(row->CostType),
                                 .Type = static_cast<int>(row->ItemType),
                                 .Value = row->ItemValue});
        }
    auto& own = user.own();
    gainVipExp(own, offer.VipExp);
    Log::note("user {} got offer {} for {}; nothing was paid", user.pk(), index, offer.CostText);
    return {.Store_Index = request.ShopIndex,
            .Shoplist = delivered,
            .Vip_level = own.vip_level,
            .Vip_Exp = own.vip_exp,
            .KeyMaxTime = keysOf(user, world.now).key_Max_time,
            .BuyCash = own.buycash};
}

const Changed sendAccrual{[](World& world, const User& before, User& user) {
    if (before.data.CaratAccrue != user.data.CaratAccrue)
        world.send(user, C2G_CARAT_ACCRUE_CHANGE_ACK{.AccrueCarat = user.data.CaratAccrue});
}};

C2G_CARAT_ACCRUE_REWARD_ACK claimAccrual(World& world, User& user, const C2G_CARAT_ACCRUE_REWARD_REQ& request) {
    const auto step = tables().MemCaratAccrueData.group(static_cast<std::int32_t>(request.Index));
    require(!step.empty() && step[0]->Index == request.Index, ERR_NOFIND_REWARD);
    require(!(user.data.Carat_Reward & request.Index), ERR_ALREADY_GET_CARAT_REWARD);
    require(user.data.CaratAccrue >= step[0]->Cash, ERR_LACK_CARAT_ACCRUE_NOT_REWARD);
    for (auto* row : step) sendMail(world, user, row->RewardCode);
    return {.Index = user.data.Carat_Reward |= request.Index};
}

const Handler handlers[] = {buy, spendMileage, buyCaratPack, buyForMoney, claimAccrual};
}
}
