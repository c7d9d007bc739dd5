#pragma once
#include "../types.h"
#include "core.h"

namespace ServerNet::Protocol::Tcp {

struct SBurningCrusade {
    std::int64_t user_pk = 0;        // not read by the client
    std::int32_t dungeoncode = 0;    // code of the crusade stage cleared last
    std::int32_t boxcode = 0;        // code of the reward box opened last
    std::int32_t recoverycount = 0;  // hit-point recoveries made so far
};

// 0x2016
struct C2G_USER_DATA_BURNINGCRUSADE_ACK {
    SBurningCrusade BurningCrusade{};  // the player's crusade progress
};

// 0x8801
struct C2G_BURNINGCRUSADE_ENTER_REQ {
    std::int8_t Check = 0;  // the client always sends 1
};

// 0x8802
struct C2G_BURNINGCRUSADE_ENTER_ACK {
    std::uint16_t Result = 0;
    std::int8_t Check = 0;  // not read by the client
};

struct SBurningCrusadeChar {
    std::int64_t soldier_pk = 0;  // the soldier's server id
    std::int32_t remainhp = 0;    // remaining hit points in percent of the maximum
};

// 0x8803
struct C2G_BURNINGCRUSADE_REWARD_REQ {
    std::int8_t BattleReward = 0;                // 1 when the battle was lost, 0 when it was won
    std::vector<SBurningCrusadeChar> MyData{};   // the player's characters in the battle
    std::vector<SBurningCrusadeChar> AtkData{};  // the opponent's characters in the battle
};

// 0x8804
struct C2G_BURNINGCRUSADE_REWARD_ACK {
    std::uint16_t Result = 0;
    std::int32_t ChangeGold = 0;   // the player's gold after the reward
    std::int32_t ItemType = 0;     // kind of puzzle piece gained, 1 to 3
    std::int32_t ChangeCount = 0;  // the player's new count of pieces of that kind
};

// 0x8805
struct C2G_BURNINGCRUSADE_MATCH_REQ {
    std::int8_t Check = 0;  // the client always sends 1
};

struct SBurningCrusadeAtk {
    std::int64_t user_level = 0;   // the opponent's player level
    std::int32_t board_type = 0;   // the opponent's formation board, 0 to 2
    std::int32_t board_Level = 0;  // that board's level
    String nickname{};             // the opponent's nickname
    std::int32_t arena_rank = 0;   // the opponent's arena rank
};

struct SBurningCrusade_Soldier {
    std::int64_t User_PK = 0;   // the owning player
    std::int64_t PK = 0;        // the soldier's server id
    std::int32_t Code = 0;      // the soldier's table code
    std::int32_t Level = 0;     // level
    std::int32_t Enchant = 0;   // enchant level
    std::int8_t Place = 0;      // formation slot
    std::int32_t remainhp = 0;  // remaining hit points in percent of the maximum
};

// 0x8806
struct C2G_BURNINGCRUSADE_MATCH_ACK {
    std::uint16_t Result = 0;
    std::vector<SBurningCrusadeChar> MyData{};          // the player's soldiers with their remaining crusade hit points
    SBurningCrusadeAtk AtkData{};                       // the matched opponent
    std::vector<SBurningCrusade_Soldier> AtkSoldier{};  // the opponent's soldiers
    std::vector<Defence_SoldierItemData> AtkItem{};     // the equipped items of the opponent's soldiers
};

// 0x8807
struct C2G_BURNINGCRUSADE_BOXOPEN_REQ {
    std::int8_t Check = 0;  // the client always sends 1
};

// 0x8808
struct C2G_BURNINGCRUSADE_BOXOPEN_ACK {
    std::uint16_t Result = 0;
    std::int32_t ChangeGold = 0;   // the player's gold after the box
    std::int32_t ItemType = 0;     // kind of puzzle piece gained, 1 to 3
    std::int32_t ChangeCount = 0;  // the player's new count of pieces of that kind (a board holds 9)
};

// 0x8809
struct C2G_BURNINGCRUSADE_RECOVERY_REQ {
    std::int8_t Check = 0;  // the client always sends 1
};

// 0x880A
struct C2G_BURNINGCRUSADE_RECOVERY_ACK {
    std::uint16_t Result = 0;
    std::int32_t ChangeRecoveryCount = 0;  // the new number of recoveries made
    std::int32_t ChangeAurelLight = 0;     // the player's Aurel light after paying for the recovery
    std::int8_t Check = 0;                 // not read by the client
};

// 0x880B
struct C2G_BURNINGCRUSADE_REWARDPUZZLE_REQ {
    std::int32_t itemid = 0;  // puzzle kind whose board is exchanged, 1 to 3
    std::int8_t Check = 0;    // the client always sends 1
};

// 0x880C
struct C2G_BURNINGCRUSADE_REWARDPUZZLE_ACK {
    std::uint16_t Result = 0;
    std::int32_t ItemType = 0;     // puzzle kind that was exchanged, 1 to 3
    std::int32_t ChangeCount = 0;  // the player's new count of pieces of that kind
};

}  // namespace ServerNet::Protocol::Tcp
