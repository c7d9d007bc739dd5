#pragma once
#include "../types.h"
#include "core.h"
#include "dungeon.h"

namespace ServerNet::Protocol::Tcp {

// A weekly dungeon that the player has paid to open
struct SAnCientTemple {
    std::int32_t map_index = 0;  // number of the weekly dungeon, counted from 1
    DateTime closetime{};
};

// Pushed by the server at login and after each change
struct C2G_USER_DATA_ANCIENTTEMPLE_ACK {
    std::vector<SAnCientTemple> AnCientTempleList{};  // replaces the client's list
};

// Opens a weekly dungeon for dungeon tickets
struct C2G_ANCIENTTEMPLE_OPEN_REQ {
    std::int32_t Map_Index = 0;  // number of the weekly dungeon, counted from 1
};

struct C2G_ANCIENTTEMPLE_OPEN_ACK {
    std::uint16_t Result = 0;
    std::int32_t Map_Index = 0;  // number of the weekly dungeon, counted from 1
    DateTime CloseTime{};
    std::int32_t Change_DGTICKET = 0;  // the player's dungeon tickets after the payment
    std::int8_t Check = 0;             // not read by the client
};

struct C2G_ANCIENTTEMPLE_ENTER_REQ {
    std::int32_t DungeonID = 0;
};

// The drops of a run. The server determines them when the run starts.
struct ANCIENTTEMPLE_DROP_CHECK {
    std::int32_t Drop_ItemCode = 0;
    std::int32_t Drop_ItemCount = 0;
    std::int32_t DropItemPos = 0;                // position of the monster that drops the item
    std::vector<DROP_GOLD_INFO> DropGoldInfo{};  // one entry for each monster that drops gold
    std::int32_t MapID = 0;                      // not read by the client
    std::int32_t RewardType = 0;                 // not read by the client
};

struct C2G_ANCIENTTEMPLE_ENTER_ACK {
    std::uint16_t Result = 0;
    ANCIENTTEMPLE_DROP_CHECK EnterInfo{};
    std::int8_t Check = 0;  // not read by the client
};

// Reports the end of a run, won or lost
struct C2G_ANCIENTTEMPLE_REWARD_REQ {
    std::int32_t DungeonID = 0;
    std::vector<std::int64_t> EnterSoldierPK{};  // the soldiers that fought; empty if the run was lost
    std::int16_t ClearTimetick = 0;              // duration of the battle in seconds
    std::int8_t Result = 0;                      // 1 won, 2 lost or abandoned; not a result code
};

struct C2G_ANCIENTTEMPLE_REWARD_ACK {
    std::uint16_t Result = 0;
    std::int32_t RewardGold = 0;
    std::vector<SSoldierData> EnterSoldierList{};  // the soldiers that fought, with their new level and experience
    SMaterialItemData MaterialItem{};
    SSoldierData Soldier{};
    std::int16_t ClearTimetick = 0;  // not read by the client
    std::int32_t UserLevel = 0;
    std::int32_t UserExp = 0;
    std::int8_t Check = 0;  // not read by the client
};

// Restores today's attempts at the hell dungeons for crystals
struct C2G_HELL_DUNGEON_INIT_REQ {
    std::int8_t Check = 0;  // the game sends 1
};

struct C2G_HELL_DUNGEON_INIT_ACK {
    std::uint16_t Result = 0;
    std::int32_t ChangeCash = 0;     // the player's free crystals after the payment
    std::int32_t NextSpendCash = 0;  // price of the next reset in crystals
    std::int32_t HallInitCount = 0;  // resets today
};

}  // namespace ServerNet::Protocol::Tcp
