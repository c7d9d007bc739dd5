#pragma once
#include "../types.h"

namespace ServerNet::Protocol::Tcp {

// One reward of an event and whether it was taken
struct SEventDungeonRewardInfo {
    std::uint8_t index = 0;  // code of the reward slot
    std::uint8_t state = 0;  // the slot's state; in the event dungeon 2 means received
};

// The event whose rewards are bought with collected Aurel pieces
struct SPlayEventAurelPiece {
    std::int32_t count = 0;                             // the collected piece value
    std::int32_t buy_count = 0;                         // kept by the client, not read
    std::vector<SEventDungeonRewardInfo> rewardInfo{};  // the event's reward slots with their states
};

// The roulette
struct SPlayEventRoulette {
    std::int32_t count = 0;      // roulette points, which spins cost
    std::int32_t buy_count = 0;  // spins used
};

// The reward for reaching one level
struct SLevelUpInfo {
    std::int32_t level = 0;  // the level the reward belongs to; identifies the entry
    std::uint8_t state = 0;  // the entry's state; 1 means ready to claim
};

// The rewards for reaching levels
struct SPlayEventLevelUp {
    std::vector<SLevelUpInfo> Info{};  // one entry per level-up reward
};

// The event dungeon
struct SPlayEventDungeon {
    std::uint8_t dungeon1 = 0;                          // clear count of the event dungeon's first difficulty
    std::uint8_t dungeon2 = 0;                          // clear count of the second difficulty
    std::uint8_t dungeon3 = 0;                          // clear count of the third difficulty
    std::uint8_t dungeon4 = 0;                          // clear count of the fourth difficulty
    std::int32_t playcount = 0;                         // plays of the event dungeon
    std::vector<SEventDungeonRewardInfo> rewardInfo{};  // the event dungeon's rewards with their states
};

// Sent unasked: the state of all play events
struct C2G_PLAY_EVENT_LOAD_ACK {
    SPlayEventAurelPiece AurelPiece{};  // state of the Aurel-piece event
    SPlayEventRoulette Roulette{};      // state of the roulette
    SPlayEventLevelUp LevelUp{};        // the level-up reward entries
    SPlayEventDungeon Dungeon{};        // state of the event dungeon
    std::uint8_t Check = 0;             // not read by the client
};

// Sent unasked
struct C2G_PLAY_EVENT_UPDATE_DUNGEON_ACK {
    SPlayEventDungeon Dungeon{};  // the event dungeon's new state
    std::uint8_t Check = 0;       // not read by the client
};

// Sent unasked: one value of the play events has changed
struct C2G_PLAY_EVENT_UPDATE_ACK {
    std::int64_t type = 0;               // 1 the collected pieces, 2 the roulette points, 4 a level-up reward
    std::int32_t value = 0;              // the new value for types 1 and 2
    std::int32_t level_event_type = 0;   // for type 4: the level of the entry that changes
    std::uint8_t level_event_state = 0;  // for type 4: that entry's new state
};

struct C2G_PLAY_EVENT_SPIN_ROLLETE_REQ {
    std::uint8_t Spin = 0;  // the client always sends 1: one spin
};

struct C2G_PLAY_EVENT_SPIN_ROLLETE_ACK {
    std::uint16_t Result = 0;
    std::int32_t Index = 0;      // the roulette slot the wheel stops on, counted from 1
    std::int32_t Buy_count = 0;  // spins used after this spin (replaces buy_count)
};

struct C2G_PLAY_EVENT_LEVEL_UP_REWARD_REQ {
    std::int32_t Level = 0;  // level of the level-up entry whose reward is claimed
};

struct C2G_PLAY_EVENT_LEVEL_UP_REWARD_ACK {
    std::uint16_t Result = 0;
    std::uint8_t Check = 0;  // not read by the client
};

struct C2G_PLAY_EVENT_AUREL_PIECE_REWARD_REQ {
    std::int32_t Index = 0;  // row in the event's reward table, from 1
};

struct C2G_PLAY_EVENT_AUREL_PIECE_REWARD_ACK {
    std::uint16_t Result = 0;
    std::int32_t Index = 0;  // the claimed slot
    std::int32_t State = 0;  // the slot's new state
    std::uint8_t Check = 0;  // not read by the client
};

struct C2G_PLAY_EVENT_DUNGEON_REWARD_REQ {
    std::uint8_t Index = 0;  // code (index) of the event-dungeon reward to claim
};

struct C2G_PLAY_EVENT_DUNGEON_REWARD_ACK {
    std::uint16_t Result = 0;
    std::uint8_t Check = 0;  // code of the reward received; 0 for none
};

// The player's pieces of the three crusade puzzles
struct SEventMaterialItemData {
    std::int32_t item_1 = 0;  // count of the first kind of crusade puzzle piece
    std::int32_t item_2 = 0;  // count of the second kind
    std::int32_t item_3 = 0;  // count of the third kind
};

// Sent unasked at login
struct C2G_USER_DATA_EVENTMATERIALITEM_ACK {
    SEventMaterialItemData EventMaterialItem{};  // the player's event material counts
};

}  // namespace ServerNet::Protocol::Tcp
