#include "net/server_manager.h"
#include "protocol/records.h"

void ServerManager::SendCashShopBuy(int shopindex) { Ask(C2G_SHOP_CASH_BUY_REQ{.ShopIndex = shopindex}); }
