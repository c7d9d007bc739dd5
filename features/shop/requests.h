#pragma once
#include <cstdint>

// Requests that buy something in the shop.
void SendCashShopBuy(int shopindex);
void SendShopBuy(int shopindex, int freeBuy);
void SendMileageBuy();
void SendCaratAccrueBuy(std::int64_t index);
void SendCaratPackBuy(int index);
