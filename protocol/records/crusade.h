#pragma once
#include "../types.h"
#include "core.h"

namespace ServerNet::Protocol::Tcp {

// The player's progress in the crusade
struct SBurningCrusade {
    std::int64_t user_pk = 0;        // not read by the client
    std::int32_t dungeoncode = 0;    // code of the crusade stage cleared last
    std::int32_t boxcode = 0;        // code of the reward box opened last
    std::int32_t recoverycount = 0;  // recoveries bought today; the next one costs more
};

// Pushed by the server at login and after each change
struct C2G_USER_DATA_BURNINGCRUSADE_ACK {
    SBurningCrusade BurningCrusade{};
};

struct C2G_BURNINGCRUSADE_ENTER_REQ {
    std::int8_t Check = 0;  // the game sends 1
};

struct C2G_BURNINGCRUSADE_ENTER_ACK {
    std::uint16_t Result = 0;
    std::int8_t Check = 0;  // not read by the client
};

// A soldier and its remaining hit points, which carry over from battle to battle
struct SBurningCrusadeChar {
    std::int64_t soldier_pk = 0;
    std::int32_t remainhp = 0;  // in percent of the maximum
};

// Reports the end of a battle and the remaining hit points of both sides
struct C2G_BURNINGCRUSADE_REWARD_REQ {
    std::int8_t BattleReward = 0;                // 1 when the battle was lost, 0 when it was won
    std::vector<SBurningCrusadeChar> MyData{};   // the player's soldiers in the battle
    std::vector<SBurningCrusadeChar> AtkData{};  // the opponent's soldiers in the battle
};

struct C2G_BURNINGCRUSADE_REWARD_ACK {
    std::uint16_t Result = 0;
    std::int32_t ChangeGold = 0;   // the player's gold after the reward
    std::int32_t ItemType = 0;     // kind of puzzle piece gained, 1 to 3
    std::int32_t ChangeCount = 0;  // the player's new count of pieces of that kind
};

// Requests an opponent
struct C2G_BURNINGCRUSADE_MATCH_REQ {
    std::int8_t Check = 0;  // the game sends 1
};

// The opponent
struct SBurningCrusadeAtk {
    std::int64_t user_level = 0;
    std::int32_t board_type = 0;  // the opponent's formation board, 0 to 2
    std::int32_t board_Level = 0;
    String nickname{};
    std::int32_t arena_rank = 0;
};

// One of the opponent's soldiers
struct SBurningCrusade_Soldier {
    std::int64_t User_PK = 0;  // the owning player
    std::int64_t PK = 0;
    std::int32_t Code = 0;
    std::int32_t Level = 0;
    std::int32_t Enchant = 0;
    std::int8_t Place = 0;      // formation slot
    std::int32_t remainhp = 0;  // remaining hit points in percent of the maximum
};

struct C2G_BURNINGCRUSADE_MATCH_ACK {
    std::uint16_t Result = 0;
    std::vector<SBurningCrusadeChar> MyData{};  // the player's soldiers with their remaining hit points
    SBurningCrusadeAtk AtkData{};
    std::vector<SBurningCrusade_Soldier> AtkSoldier{};
    std::vector<Defence_SoldierItemData> AtkItem{};
};

// Opens the box of a cleared stage
struct C2G_BURNINGCRUSADE_BOXOPEN_REQ {
    std::int8_t Check = 0;  // the game sends 1
};

struct C2G_BURNINGCRUSADE_BOXOPEN_ACK {
    std::uint16_t Result = 0;
    std::int32_t ChangeGold = 0;   // the player's gold after the box
    std::int32_t ItemType = 0;     // kind of puzzle piece gained, 1 to 3
    std::int32_t ChangeCount = 0;  // the player's new count of pieces of that kind (a board holds 9)
};

// Heals the player's soldiers for Aurel light
struct C2G_BURNINGCRUSADE_RECOVERY_REQ {
    std::int8_t Check = 0;  // the game sends 1
};

struct C2G_BURNINGCRUSADE_RECOVERY_ACK {
    std::uint16_t Result = 0;
    std::int32_t ChangeRecoveryCount = 0;  // recoveries bought today
    std::int32_t ChangeAurelLight = 0;     // the player's Aurel light after paying
    std::int8_t Check = 0;                 // not read by the client
};

// Exchanges a full puzzle for its reward
struct C2G_BURNINGCRUSADE_REWARDPUZZLE_REQ {
    std::int32_t itemid = 0;  // puzzle kind whose board is exchanged, 1 to 3
    std::int8_t Check = 0;    // the game sends 1
};

struct C2G_BURNINGCRUSADE_REWARDPUZZLE_ACK {
    std::uint16_t Result = 0;
    std::int32_t ItemType = 0;     // puzzle kind that was exchanged, 1 to 3
    std::int32_t ChangeCount = 0;  // the player's new count of pieces of that kind
};

}  // namespace ServerNet::Protocol::Tcp
