#include "net/server_manager.h"
#include "protocol/records.h"

void ServerManager::SendCashShopBuy(int shopindex) { Ask(C2G_SHOP_CASH_BUY_REQ{.ShopIndex = shopindex}); }

void ServerManager::SendShopBuy(int shopindex, int State) {
    Ask(C2G_SHOP_BUY_REQ{.ShopIndex = shopindex, .FreeBuy = static_cast<std::uint8_t>(State)});
}

void ServerManager::SendMileageBuy() { Ask(C2G_MILEAGE_BUY_REQ{.Check = 1}); }
void ServerManager::SendCaratAccrueBuy(std::int64_t index) { Ask(C2G_CARAT_ACCRUE_REWARD_REQ{.Index = index}); }
void ServerManager::SendCaratPackBuy(int index) { Ask(C2G_CARAT_PACK_BUY_REQ{.index = index}); }
