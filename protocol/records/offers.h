#pragma once
#include "../types.h"
#include "core.h"

namespace ServerNet::Protocol::Tcp {

// Claims a reward for all premium currency (carats) bought so far
struct C2G_CARAT_ACCRUE_REWARD_REQ {
    std::int64_t Index = 0;  // the tier, by its key in the reward table
};

struct C2G_CARAT_ACCRUE_REWARD_ACK {
    std::uint16_t Result = 0;
    std::int64_t Index = 0;  // all claimed tiers: each is a bit of its key
};

// Sent unasked
struct C2G_CARAT_ACCRUE_INIT_ACK {
    std::uint16_t Result = 0;
    std::int64_t Type = 0;    // the player's claimed-tier flags
    std::int32_t Accrue = 0;  // the player's accumulated purchase points
};

// Buys a pack with carats
struct C2G_CARAT_PACK_BUY_REQ {
    std::int32_t index = 0;  // the pack, by its key in the carat pack table
};

struct C2G_CARAT_PACK_BUY_ACK {
    std::uint16_t Result = 0;
    std::int32_t Carat = 0;     // the player's free carats after the purchase
    std::int32_t BuyCarat = 0;  // the player's bought carats after the purchase
};

// Sent unasked
struct C2G_CARAT_ACCRUE_CHANGE_ACK {
    std::uint16_t Result = 0;
    std::int32_t AccrueCarat = 0;  // the player's accumulated purchase points
};

struct C2G_GOOGLE_QUEST_REWARD_REQ {
    std::uint8_t Index = 0;  // always 1
};

struct C2G_GOOGLE_QUEST_REWARD_ACK {
    std::uint16_t Result = 0;
    std::uint8_t Check = 0;
};

// Sent unasked
struct C2G_GROW_PACKAGE_LOAD_ACK {
    std::uint16_t Result = 0;
    std::uint8_t level5_state = 0;   // reward state of the level-5 step
    std::uint8_t level10_state = 0;  // reward state of the level-10 step
    std::uint8_t level20_state = 0;  // reward state of the level-20 step
    std::uint8_t level30_state = 0;  // reward state of the level-30 step
    std::uint8_t level40_state = 0;  // reward state of the level-40 step
    std::uint8_t Check = 0;
};

// Claims the growth package's reward for a level
struct C2G_GROW_PACKAGE_REWARD_REQ {
    std::uint8_t Level = 0;  // the level step whose reward is claimed
};

struct C2G_GROW_PACKAGE_REWARD_ACK {
    std::uint16_t Result = 0;
    std::int32_t Level = 0;  // the claimed level step
    std::int32_t State = 0;
    std::uint8_t Check = 0;
};

// Claims an attendance reward of a returning player
struct C2G_COMEBACKUSER_REWARD_REQ {
    std::uint8_t Reward_Num = 0;  // 1-based position of the claimed returning-player reward
    std::uint8_t Check = 0;       // always 1
};

struct C2G_COMEBACKUSER_REWARD_ACK {
    std::uint16_t Result = 0;
    std::uint8_t Reward_Num = 0;  // the player's returning-player reward number after the claim
    DateTime Reward_Date{};       // time of the claim
};

// Claims an attendance reward of a new player
struct C2G_NEWUSER_REWARD_REQ {
    std::uint8_t Reward_Num = 0;  // 1-based position of the claimed new-player reward
    std::uint8_t Check = 0;       // always 1
};

struct C2G_NEWUSER_REWARD_ACK {
    std::uint16_t Result = 0;
    std::uint8_t Reward_Num = 0;  // the player's new-player reward number after the claim
    DateTime Reward_Date{};       // time of the claim
};

// Exchanges full summon mileage for a soldier
struct C2G_MILEAGE_BUY_REQ {
    std::uint8_t Check = 0;  // always 1
};

struct C2G_MILEAGE_BUY_ACK {
    std::uint16_t Result = 0;
    SSoldierData SoldierData{};  // the soldier obtained
};

// Hands in the VP points of the achievements
struct C2G_ACHIEVEMENT_VELMORA_REWARD_REQ {
    std::int8_t Check = 0;  // always 1
};

struct C2G_ACHIEVEMENT_VELMORA_REWARD_ACK {
    std::uint16_t Result = 0;
    std::int8_t Check = 0;
};

}  // namespace ServerNet::Protocol::Tcp
