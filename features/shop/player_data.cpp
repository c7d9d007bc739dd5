// What sold out yesterday may be bought again when a new day begins.
#include "app/news.h"
#include "data/shop_rules.h"
#include "player/item_inventory_data_mgr.h"
#include "protocol/records.h"

namespace {
void beginLimitsAnew(const C2G_DAILY_CLEAR_INFO_ACK& ack) {
    const auto today = ack.NextTime - std::chrono::days(1), yesterday = today - std::chrono::days(1);
    std::erase_if(store().MemPremiumBuyIndexList,
                  [&](auto& bought) { return Shop::countsAnew(bought.first, yesterday, today); });
}
const Listener newLimits{News::dayBegan, beginLimitsAnew};
}
