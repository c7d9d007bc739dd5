// Resets the purchase limits of offers when a new day, week or month begins.
#include "app/news.h"
#include "data/shop_rules.h"
#include "player/item_inventory_data_mgr.h"
#include "protocol/records.h"

namespace {
DateTime lastMidnight;  // the midnight of the last reset; several can pass while the device sleeps

void resetLimits(const C2G_DAILY_CLEAR_INFO_ACK& ack) {
    const auto before = std::exchange(lastMidnight, ack.NextTime - std::chrono::days(1));
    std::erase_if(ownItems().MemPremiumBuyIndexList,
                  [&](auto& bought) { return Shop::isLimitReset(bought.first, before, lastMidnight); });
}
const Listener newLimits{News::dayBegan, resetLimits};
const Listener loaded{News::playerLoaded, [](const C2G_USER_DATA_ACK& data) {
                          lastMidnight = data.NextDefaultTime - std::chrono::days(1);
                      }};
}
