#include "net/server_manager.h"
#include "protocol/records.h"
#include "ui/to_build.h"

void ServerManager::SendCashShopBuy(int shopindex) { Ask(C2G_SHOP_CASH_BUY_REQ{.ShopIndex = shopindex}); }

void ServerManager::SendShopBuy(int, int) { sayNotBuiltYet("the shop"); }
void ServerManager::SendMileageBuy() { sayNotBuiltYet("the shop"); }
void ServerManager::SendCaratAccrueBuy(std::int64_t) { sayNotBuiltYet("the shop"); }
void ServerManager::SendCaratPackBuy(int) { sayNotBuiltYet("the shop"); }
void ServerManager::PantherBuy(int) { sayNotBuiltYet("the shop"); }
void ServerManager::PantherRefresh(int) { sayNotBuiltYet("the shop"); }
