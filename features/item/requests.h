#pragma once
#include <cstdint>
#include <vector>

// Requests that equip, sell, combine and improve what is in the inventory.
void SendItemEquip(std::int64_t soldier, std::int64_t item, int equipType);  // equipType: slot, from 1; +10: take off
void SendItmSale(std::int64_t item);
void SendListItmSale(const std::vector<std::int64_t>& items);
void SendCombinationMat(int itemCode);
void ChangeLeaderReq(std::int64_t soldier);
void SingleSoliderSale(std::int64_t soldier);
void ListSoliderSale(const std::vector<std::int64_t>& soldiers);
void SendSoldierInvenAdd();
void SendItemInvenAdd();
void SendItemEnchant(std::int64_t item, const std::vector<std::int64_t>& materials);
void SendItemUpGrade(std::int64_t item, int type);  // promotes it; type 1 keeps its second stat, 0 draws a new one

// Produces an item by the recipe of this type, from two items and up to two stacks of stones. 0: none.
void SendItemProduce(int type, std::int64_t first, std::int64_t second, std::int64_t stones, std::int64_t moreStones);
