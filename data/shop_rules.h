#pragma once
#include <chrono>

#include "data/shop_tables.h"
#include "protocol/types.h"

// Shop rules, shared by the client and the server.
namespace Shop {
using DateTime = ServerNet::Protocol::Tcp::DateTime;

// Packages that have rules of their own
constexpr std::uint32_t firstGlobalPack = 10000001, lastGlobalPack = 10000003;
constexpr std::uint32_t expPackage = 10000041, growthPackage = 10000051, beginnerPack = 10000071;
constexpr std::uint32_t firstNewcomerPack = 10000081, lastNewcomerPack = 10000083;

// A row of the main shop that isn't an offer but opens a window with packages.
struct PackRow {
    std::uint32_t row;
    const char* window;
    std::uint32_t first, last;  // range of the packages, which must be bought in order
};
const PackRow* packRow(std::uint32_t storeIndex);  // null if the row is an ordinary offer

// How long the monthly package lasts.
constexpr auto passDuration = std::chrono::days(30) - std::chrono::minutes(1);

// Chances in percent that a draw gives the rank of the offer, one rank more, or two ranks more.
inline constexpr std::array odds{80, 17, 3};

constexpr bool costsRealMoney(Common::ShopCostType cost) {
    return cost == Common::ShopCostType::Pay || cost == Common::ShopCostType::Premium;
}

// Whether an offer is sold at a reduced price. `events` has a bit for each event that the server has switched on.
bool isDiscounted(const ShopOffer& offer, std::int64_t events);
float price(const ShopOffer& offer, std::int64_t events);

// How many soldiers and items an offer summons; both are 0 if it isn't a summon.
struct Draws {
    int soldiers = 0, items = 0;
};
Draws drawsOf(Common::ShopItemType goods);

// Whether purchases made on the day of `last` no longer count towards the limit of an offer or package.
bool isLimitReset(std::uint32_t storeIndex, DateTime last, DateTime today);
std::int32_t mileageGoal();  // the summon mileage that can be exchanged for a soldier
}

// Not used by the game: a purchased offer, in plain numbers.
struct CShopBase {
    std::int32_t Store_Index = 0, Cost_Type = 0, Cost = 0, Type = 0;
    std::int64_t Value = 0;
    std::int32_t Vip_Exp = 0;
};
