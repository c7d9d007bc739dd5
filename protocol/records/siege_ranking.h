#pragma once
#include "../types.h"
#include "account.h"
#include "core.h"
#include "siege.h"

namespace ServerNet::Protocol::Tcp {

struct C2G_SIEGE_RANKING_REQ {
    std::int32_t TapNum = 0;   // 10 this season, 11 last week, 13 the player's tier, 14 friends
    std::int32_t PageNum = 0;  // page, counted from 1
    std::int8_t Check = 0;     // the game sends 1
};

struct C2G_SIEGE_RANKING_ACK {
    std::uint16_t Result = 0;
    std::vector<SiegeData> TopRankList{};
    std::int32_t MaxCount = 0;  // total number of entries in the ranking
};

// Requests the soldiers and items of a ranked player
struct C2G_SIEGE_SEARCH_DETAIL_REQ {
    std::int64_t Search_User_PK = 0;
    std::int8_t Check = 0;  // the game sends 1
};

struct C2G_SIEGE_SEARCH_DETAIL_ACK {
    std::uint16_t Result = 0;
    std::vector<SSoldierData> SoldierdataList{};
    std::vector<SItemData> ItemdataList{};
};

// Refills the siege keys for crystals
struct C2G_SIEGEKEY_RESET_REQ {
    std::uint8_t Check = 0;  // the game sends 1
};

struct C2G_SIEGEKEY_RESET_ACK {
    std::uint16_t Result = 0;
    std::int32_t UpdateCash = 0;     // the player's free crystals after the purchase
    std::int32_t UpdateBuyCash = 0;  // the player's bought crystals after the purchase
    SKeyData KeyData{};
};

}  // namespace ServerNet::Protocol::Tcp
