#include "features/shop/requests.h"

#include "net/server_manager.h"
#include "protocol/records.h"

void SendCashShopBuy(int shopindex) { server().Ask(C2G_SHOP_CASH_BUY_REQ{.ShopIndex = shopindex}); }

void SendShopBuy(int shopindex, int freeBuy) {
    server().Ask(C2G_SHOP_BUY_REQ{.ShopIndex = shopindex, .FreeBuy = static_cast<std::uint8_t>(freeBuy)});
}

void SendMileageBuy() { server().Ask(C2G_MILEAGE_BUY_REQ{.Check = 1}); }
void SendCaratAccrueBuy(std::int64_t index) { server().Ask(C2G_CARAT_ACCRUE_REWARD_REQ{.Index = index}); }
void SendCaratPackBuy(int index) { server().Ask(C2G_CARAT_PACK_BUY_REQ{.index = index}); }
