#pragma once
#include <chrono>

#include "data/shop_tables.h"
#include "protocol/types.h"

// One thing that was sold, in plain numbers.
struct CShopBase {
    std::int32_t Store_Index = 0, Cost_Type = 0, Cost = 0, Type = 0;
    std::int64_t Value = 0;
    std::int32_t Vip_Exp = 0;
};

// What the shop's screens and the server agree on.
namespace Shop {
using DateTime = ServerNet::Protocol::Tcp::DateTime;

// Packages with rules of their own
constexpr std::uint32_t firstGlobalPack = 10000001, lastGlobalPack = 10000003;
constexpr std::uint32_t expPackage = 10000041, growthPackage = 10000051, beginnerPack = 10000071;
constexpr std::uint32_t firstNewcomerPack = 10000081, lastNewcomerPack = 10000083;

// A row of the main shop that sells nothing, but leads to the window of packages.
struct PackRow {
    std::uint32_t row;
    const char* window;
    std::uint32_t first, last;  // they are bought in this order
};
const PackRow* packRow(std::uint32_t storeIndex);  // null: it is none

constexpr auto passLasts = std::chrono::days(30) - std::chrono::minutes(1);

// The percent of draws that bring the rank of their offer, one more, and two more.
inline constexpr std::array odds{80, 17, 3};

constexpr bool forMoney(Common::ShopCostType cost) {
    return cost == Common::ShopCostType::Pay || cost == Common::ShopCostType::Premium;
}

// The events are the server's switches, a bit each.
bool onSale(const ShopOffer& offer, std::int64_t events);
float price(const ShopOffer& offer, std::int64_t events);

struct Draws {
    int soldiers = 0, items = 0;
};
Draws drawsOf(Common::ShopItemType goods);

// Whether the purchases of an offer or a package, made on `last` or before, no longer count against its limit.
bool countsAnew(std::uint32_t storeIndex, DateTime last, DateTime today);
std::int32_t mileageGoal();
}
