#pragma once
#include <functional>

#include "data/shop_rules.h"
#include "features/shop/shop_tabs.h"
#include "protocol/records.h"

// From the tap on an offer to its request, in the main shop and in the summon shop.
namespace Shop {
bool onSale(const ShopOffer& offer);  // as the server's events stand now
float price(const ShopOffer& offer);
std::int64_t CostValue(Common::ShopCostType currency);  // what the player holds of it

bool isFree(std::uint32_t storeIndex);
std::optional<DateTime> freeAgain(std::uint32_t storeIndex);  // of a timed offer that is not free now
bool passRuns();
bool soldOut(const ShopOffer& offer);  // for this player, until its limit begins anew

// What the two shops do differently.
struct Counter {
    std::function<void(Common::ShopTapName)> showTab;  // of the main shop, where more of a currency is to be had
    bool warnsOfFullGauge = false;
};

// Tells what is lacking, room or funds, or asks whether to buy.
void offerToBuy(const ShopOffer& offer, const Counter& counter);
}
