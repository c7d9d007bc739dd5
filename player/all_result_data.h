#pragma once
#include <string>
#include <vector>

// The totals of rewards that the player has received together, for a popup that lists them.
struct CAllResultData {
    int MemGoldvalue = 0, MemCashvalue = 0, MemHonorvalue = 0, MemKeyvalue = 0, MemGallonvalue = 0;
    int MemAurelvalue = 0, MemTrophyvalue = 0, MemArenaPointvalue = 0, MemWeekTicket = 0;
    std::vector<std::pair<std::string, int>> MemItemCnt;  // count of each item, by name
};
