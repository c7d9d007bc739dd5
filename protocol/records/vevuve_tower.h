#pragma once
#include "../types.h"

namespace ServerNet::Protocol::Tcp {

// The player's progress in the Vevuve tower
struct SVevuveTower {
    std::int32_t best_wave = 0;  // highest floor reached
    std::int32_t totaltime = 0;
    std::int32_t challengecnt = 0;  // number of attempts
    std::int32_t starcnt = 0;
    std::int32_t starcode_progress = 0;  // code of the current star goal
    std::int32_t starcode_state = 0;     // 2: its reward was claimed
};

// Pushed by the server at login and after each change
struct C2G_USER_DATA_VEVUVETOWER_ACK {
    std::int8_t VevuveTower_AtkCount = 0;  // attempts today
    SVevuveTower TowerInfo{};
};

struct C2G_VEVUVE_TOWER_START_REQ {
    std::vector<std::int64_t> Soldier_PKList{};
};

// A drop of one of the tower's monsters
struct VEVUVETOWER_DROP_CHECK {
    std::int32_t Monster_Position = 0;
    std::int32_t Drop_ItemCode = 0;
    std::int32_t Drop_ItemCount = 0;
};

struct C2G_VEVUVE_TOWER_START_ACK {
    std::uint16_t Result = 0;
    std::int8_t VevuveTower_AtkCount = 0;
    std::vector<VEVUVETOWER_DROP_CHECK> DropList{};
};

// Claims the reward of the current star goal
struct C2G_VEVUVE_TOWER_REWARD_REQ {
    std::int32_t RewardCode = 0;
    std::uint8_t Check = 0;  // the game sends 1
};

struct C2G_VEVUVE_TOWER_REWARD_ACK {
    std::uint16_t Result = 0;
    std::int32_t NextStarCode = 0;
    std::int32_t NextState = 0;  // 2 if there is no further star goal
};

struct C2G_VEVUVE_TOWER_RANKING_REQ {
    std::int8_t Check = 0;  // always 0
};

// A row of the tower's ranking
struct Vevuve_Rank_1 {
    std::int64_t user_pk = 0;
    std::int32_t user_level = 0;
    std::int32_t best_wave = 0;  // highest floor reached
    std::int32_t totaltime = 0;
    std::int32_t challengecnt = 0;  // number of attempts
    std::int32_t starcnt = 0;
};

struct C2G_VEVUVE_TOWER_RANKING_ACK {
    std::uint16_t Result = 0;
    std::vector<Vevuve_Rank_1> TopRankList{};
};

// Never sent by the client, and neither are the two requests for ranking details below
struct C2G_VEVUVE_TOWER_START_NEXT_REQ {
    std::int32_t Clear_Wave = 0;
    std::int32_t Total_ClearTime = 0;
    std::int8_t Result = 0;  // outcome of the battle, not a result code
};

struct C2G_VEVUVE_TOWER_START_NEXT_ACK {
    std::uint16_t Result = 0;
    std::int32_t Next_Wave = 0;
    std::vector<VEVUVETOWER_DROP_CHECK> DropList{};
    std::int32_t StarCode_State = 0;
    std::int32_t StarCnt = 0;
};

struct C2G_VEVUVE_TOWER_RANKING_DETAIL_REQ {
    std::int64_t SearchUserPK = 0;
};

// A soldier of a ranked player
struct Vevuve_Rank_2 {
    std::int64_t PK = 0;
    std::int32_t Code = 0;
    std::int32_t Level = 0;
    std::int32_t Enchant = 0;
    std::int8_t Place = 0;
};

struct C2G_VEVUVE_TOWER_RANKING_DETAIL_ACK {
    std::uint16_t Result = 0;
    std::vector<Vevuve_Rank_2> SoldierList{};
};

struct C2G_VEVUVE_TOWER_RANKING_DETAILITEM_REQ {
    std::int64_t SearchUserPK = 0;
    std::int64_t SearchSoldierPK = 0;
};

// The items of a ranked player's soldier. Entry i of each list describes item i.
struct Vevuve_Rank_3 {
    std::vector<std::int64_t> Item_PK{};
    std::vector<std::int32_t> Item_Code{};
    std::vector<std::int8_t> Item_Equiped_Type{};
    std::vector<std::int32_t> Item_Mainoption{};
    std::vector<std::int32_t> Item_Mainvalue{};
    std::vector<std::int32_t> Item_Suboption1{};
    std::vector<std::int32_t> Item_Suboption1value{};
    std::vector<std::int32_t> Item_Suboption2{};
    std::vector<std::int32_t> Item_Suboption2value{};
    std::vector<std::int8_t> Item_Enchant{};
};

struct C2G_VEVUVE_TOWER_RANKING_DETAILITEM_ACK {
    std::uint16_t Result = 0;
    Vevuve_Rank_3 ItemList{};
};

}  // namespace ServerNet::Protocol::Tcp
