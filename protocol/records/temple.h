#pragma once
#include "../types.h"
#include "core.h"
#include "dungeon.h"

namespace ServerNet::Protocol::Tcp {

// An open weekly dungeon
struct SAnCientTemple {
    std::int32_t map_index = 0;  // the weekly dungeon, counted from 1
    DateTime closetime{};        // when it closes
};

// Sent unasked at login
struct C2G_USER_DATA_ANCIENTTEMPLE_ACK {
    std::vector<SAnCientTemple> AnCientTempleList{};  // the open weekly dungeons; replaces all stored closing times
};

// Opens a weekly dungeon for dungeon tickets
struct C2G_ANCIENTTEMPLE_OPEN_REQ {
    std::int32_t Map_Index = 0;  // the weekly dungeon to open, counted from 1
};

struct C2G_ANCIENTTEMPLE_OPEN_ACK {
    std::uint16_t Result = 0;
    std::int32_t Map_Index = 0;        // the weekly dungeon opened, counted from 1
    DateTime CloseTime{};              // when it closes
    std::int32_t Change_DGTICKET = 0;  // the player's dungeon tickets after opening
    std::int8_t Check = 0;             // not read by the client
};

struct C2G_ANCIENTTEMPLE_ENTER_REQ {
    std::int32_t DungeonID = 0;  // the dungeon to enter
};

// What a run drops, fixed when it starts
struct ANCIENTTEMPLE_DROP_CHECK {
    std::int32_t Drop_ItemCode = 0;  // item code of the run's item drop
    std::int32_t Drop_ItemCount = 0;
    std::int32_t DropItemPos = 0;                // position of the monster that drops the item
    std::vector<DROP_GOLD_INFO> DropGoldInfo{};  // the gold drops of the run, one entry per dropping monster
    std::int32_t MapID = 0;                      // not read by the client
    std::int32_t RewardType = 0;                 // not read by the client
};

struct C2G_ANCIENTTEMPLE_ENTER_ACK {
    std::uint16_t Result = 0;
    ANCIENTTEMPLE_DROP_CHECK EnterInfo{};  // the drops the server fixed for this run
    std::int8_t Check = 0;                 // not read by the client
};

// Reports the end of a run, won or lost
struct C2G_ANCIENTTEMPLE_REWARD_REQ {
    std::int32_t DungeonID = 0;                  // the dungeon played
    std::vector<std::int64_t> EnterSoldierPK{};  // the soldiers that fought; none for a lost run
    std::int16_t ClearTimetick = 0;              // battle time in whole seconds
    std::int8_t Result = 0;                      // 1 won, 2 lost or abandoned; no result code
};

struct C2G_ANCIENTTEMPLE_REWARD_ACK {
    std::uint16_t Result = 0;
    std::int32_t RewardGold = 0;
    std::vector<SSoldierData> EnterSoldierList{};  // the soldiers that fought, with their new state
    SMaterialItemData MaterialItem{};              // the material item gained
    SSoldierData Soldier{};                        // a soldier gained
    std::int16_t ClearTimetick = 0;                // not read by the client
    std::int32_t UserLevel = 0;                    // the player's level after the run
    std::int32_t UserExp = 0;                      // the player's experience after the run
    std::int8_t Check = 0;                         // not read by the client
};

// Buys back the day's tries at the hell dungeons
struct C2G_HELL_DUNGEON_INIT_REQ {
    std::int8_t Check = 0;  // always 1
};

struct C2G_HELL_DUNGEON_INIT_ACK {
    std::uint16_t Result = 0;
    std::int32_t ChangeCash = 0;     // the player's free premium currency after paying
    std::int32_t NextSpendCash = 0;  // premium-currency price of the next reset
    std::int32_t HallInitCount = 0;  // the reset count
};

}  // namespace ServerNet::Protocol::Tcp
