#pragma once
#include "data/shop_tables.h"
#include "engine/singleton.h"
#include "protocol/records.h"

// Remembers the offer that the player is about to buy, and handles the response to a purchase with real money.
class CGUISummonMgr : public CSingleton<CGUISummonMgr> {
public:
    // The offer that was chosen last
    std::int32_t StoreIndex = 0;
    Common::ShopCostType BuyCostType{};
    float BuyCostMoney = 0;

    static int timesBought(std::uint32_t storeIndex);  // within the current period of the offer's limit

    void ShopCashBuyAck(const C2G_SHOP_CASH_BUY_ACK& ack);
};
