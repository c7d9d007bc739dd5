#pragma once
#include "engine/log.h"
#include "engine/singleton.h"
#include "net/server_manager.h"

// What the player is about to buy, and what a purchase for money brings.
class CGUISummonMgr : public CSingleton<CGUISummonMgr> {
public:
    // The player's data, loaded anew, holds all that was bought.
    void ShopCashBuyAck(const ServerNet::Protocol::Tcp::C2G_SHOP_CASH_BUY_ACK&) {
        notBuiltYet("telling the player what a purchase brought");
        ServerManager::GetInst().SendUserDataReq();
    }
};
