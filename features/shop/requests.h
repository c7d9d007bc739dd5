#pragma once
#include <cstdint>

// Requests that buy something in the shop.
void SendCashShopBuy(int shopindex);           // an offer with a price in money
void SendShopBuy(int shopindex, int freeBuy);  // any other offer; freeBuy 1: it is free now
void SendMileageBuy();                         // exchanges the full mileage gauge for a soldier
void SendCaratAccrueBuy(std::int64_t index);   // a bundle for the number of crystals bought so far
void SendCaratPackBuy(int index);              // a bundle that costs crystals
