#pragma once
#include "../types.h"

namespace ServerNet::Protocol::Tcp {

// A reward of an event and whether it was claimed
struct SEventDungeonRewardInfo {
    std::uint8_t index = 0;  // code of the reward
    std::uint8_t state = 0;  // 2: claimed
};

// The event in which collected Aurel pieces buy rewards
struct SPlayEventAurelPiece {
    std::int32_t count = 0;      // pieces collected
    std::int32_t buy_count = 0;  // rewards bought
    std::vector<SEventDungeonRewardInfo> rewardInfo{};
};

// The roulette
struct SPlayEventRoulette {
    std::int32_t count = 0;      // roulette points, which pay for spins
    std::int32_t buy_count = 0;  // spins used
};

// The reward for reaching a level
struct SLevelUpInfo {
    std::int32_t level = 0;
    std::uint8_t state = 0;  // 1: ready to be claimed
};

// The rewards for reaching levels
struct SPlayEventLevelUp {
    std::vector<SLevelUpInfo> Info{};
};

// The event dungeon
struct SPlayEventDungeon {
    std::uint8_t dungeon1 = 0;  // clears at the first difficulty
    std::uint8_t dungeon2 = 0;  // clears at the second difficulty
    std::uint8_t dungeon3 = 0;  // clears at the third difficulty
    std::uint8_t dungeon4 = 0;  // clears at the fourth difficulty
    std::int32_t playcount = 0;
    std::vector<SEventDungeonRewardInfo> rewardInfo{};
};

// Pushed by the server: the state of all play events
struct C2G_PLAY_EVENT_LOAD_ACK {
    SPlayEventAurelPiece AurelPiece{};
    SPlayEventRoulette Roulette{};
    SPlayEventLevelUp LevelUp{};
    SPlayEventDungeon Dungeon{};
    std::uint8_t Check = 0;  // not read by the client
};

// Pushed by the server
struct C2G_PLAY_EVENT_UPDATE_DUNGEON_ACK {
    SPlayEventDungeon Dungeon{};
    std::uint8_t Check = 0;  // not read by the client
};

// Pushed by the server when a value of the play events changes
struct C2G_PLAY_EVENT_UPDATE_ACK {
    std::int64_t type = 0;               // 1 Aurel pieces, 2 roulette points, 4 a level reward
    std::int32_t value = 0;              // the new value for types 1 and 2
    std::int32_t level_event_type = 0;   // for type 4, the level of the reward
    std::uint8_t level_event_state = 0;  // for type 4, the reward's new state
};

struct C2G_PLAY_EVENT_SPIN_ROLLETE_REQ {
    std::uint8_t Spin = 0;  // the game sends 1
};

struct C2G_PLAY_EVENT_SPIN_ROLLETE_ACK {
    std::uint16_t Result = 0;
    std::int32_t Index = 0;      // the slot where the wheel stops, counted from 1
    std::int32_t Buy_count = 0;  // spins used, including this one
};

struct C2G_PLAY_EVENT_LEVEL_UP_REWARD_REQ {
    std::int32_t Level = 0;
};

struct C2G_PLAY_EVENT_LEVEL_UP_REWARD_ACK {
    std::uint16_t Result = 0;
    std::uint8_t Check = 0;  // not read by the client
};

struct C2G_PLAY_EVENT_AUREL_PIECE_REWARD_REQ {
    std::int32_t Index = 0;  // row of the event's reward table, counted from 1
};

struct C2G_PLAY_EVENT_AUREL_PIECE_REWARD_ACK {
    std::uint16_t Result = 0;
    std::int32_t Index = 0;
    std::int32_t State = 0;
    std::uint8_t Check = 0;  // not read by the client
};

struct C2G_PLAY_EVENT_DUNGEON_REWARD_REQ {
    std::uint8_t Index = 0;  // code of the reward
};

struct C2G_PLAY_EVENT_DUNGEON_REWARD_ACK {
    std::uint16_t Result = 0;
    std::uint8_t Check = 0;  // code of the reward received; 0 for none
};

// The player's pieces of the three crusade puzzles
struct SEventMaterialItemData {
    std::int32_t item_1 = 0;
    std::int32_t item_2 = 0;
    std::int32_t item_3 = 0;
};

// Pushed by the server at login and after each change
struct C2G_USER_DATA_EVENTMATERIALITEM_ACK {
    SEventMaterialItemData EventMaterialItem{};
};

}  // namespace ServerNet::Protocol::Tcp
