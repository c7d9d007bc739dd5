#pragma once
#include "data/shop_tables.h"
#include "engine/singleton.h"
#include "protocol/records.h"

// What the player is about to buy, and what a purchase for money brings.
class CGUISummonMgr : public CSingleton<CGUISummonMgr> {
public:
    // Of the offer that was chosen last
    std::int32_t StoreIndex = 0;
    Common::ShopCostType BuyCostType{};
    float BuyCostMoney = 0;

    static int timesBought(std::uint32_t storeIndex);  // in the period of its limit

    void ShopCashBuyAck(const C2G_SHOP_CASH_BUY_ACK& ack);
};
