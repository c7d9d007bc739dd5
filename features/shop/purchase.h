#pragma once
#include <functional>

#include "data/shop_rules.h"
#include "features/shop/shop_tabs.h"
#include "protocol/records.h"

// Buying an offer, from the tap to the request. The main shop and the summon shop share this.
namespace Shop {
bool isDiscounted(const ShopOffer& offer);  // true: an event has reduced the price
float price(const ShopOffer& offer);
std::int64_t CostValue(Common::ShopCostType currency);  // the amount that the player has

bool isFree(std::uint32_t storeIndex);
// Returns when an offer will be free the next time; empty: it is free now, or never.
std::optional<DateTime> nextFreeTime(std::uint32_t storeIndex);
bool isPassActive();                   // the monthly pass is valid
bool soldOut(const ShopOffer& offer);  // true: the player has reached the limit for this period

// The differences between the two shops.
struct ShopOptions {
    std::function<void(Common::ShopTapName)> showTab;  // opens a tab of the main shop, where more of a currency is sold
    bool warnsOfFullGauge = false;  // warns before a summon whose mileage would be lost, since the gauge is full
};

// Asks the player whether to buy, or tells them that they lack room or funds.
void offerToBuy(const ShopOffer& offer, const ShopOptions& options);
}
