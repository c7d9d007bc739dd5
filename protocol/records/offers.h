#pragma once
#include "../types.h"
#include "core.h"

namespace ServerNet::Protocol::Tcp {

// Claims a reward for the crystals bought so far
struct C2G_CARAT_ACCRUE_REWARD_REQ {
    std::int64_t Index = 0;  // key of the reward tier
};

struct C2G_CARAT_ACCRUE_REWARD_ACK {
    std::uint16_t Result = 0;
    std::int64_t Index = 0;  // the keys of all claimed tiers combined; each key is a single bit
};

// Pushed by the server: the count of crystals bought was reset
struct C2G_CARAT_ACCRUE_INIT_ACK {
    std::uint16_t Result = 0;
    std::int64_t Type = 0;    // the keys of all claimed tiers combined
    std::int32_t Accrue = 0;  // the crystals bought so far
};

// Buys a pack with crystals
struct C2G_CARAT_PACK_BUY_REQ {
    std::int32_t index = 0;  // key of the carat pack table
};

struct C2G_CARAT_PACK_BUY_ACK {
    std::uint16_t Result = 0;
    std::int32_t Carat = 0;     // the player's free crystals after the purchase
    std::int32_t BuyCarat = 0;  // the player's bought crystals after the purchase
};

// Pushed by the server when the player has bought crystals
struct C2G_CARAT_ACCRUE_CHANGE_ACK {
    std::uint16_t Result = 0;
    std::int32_t AccrueCarat = 0;  // the crystals bought so far
};

struct C2G_GOOGLE_QUEST_REWARD_REQ {
    std::uint8_t Index = 0;  // the game sends 1
};

struct C2G_GOOGLE_QUEST_REWARD_ACK {
    std::uint16_t Result = 0;
    std::uint8_t Check = 0;
};

// Pushed by the server: which rewards of the growth package were claimed (1) or not (0). The five fields stand for
// steps 2 to 6 of the package, whatever levels their names mention.
struct C2G_GROW_PACKAGE_LOAD_ACK {
    std::uint16_t Result = 0;
    std::uint8_t level5_state = 0;
    std::uint8_t level10_state = 0;
    std::uint8_t level20_state = 0;
    std::uint8_t level30_state = 0;
    std::uint8_t level40_state = 0;
    std::uint8_t Check = 0;
};

// Claims the growth package's reward for a level
struct C2G_GROW_PACKAGE_REWARD_REQ {
    std::uint8_t Level = 0;
};

struct C2G_GROW_PACKAGE_REWARD_ACK {
    std::uint16_t Result = 0;
    std::int32_t Level = 0;
    std::int32_t State = 0;
    std::uint8_t Check = 0;
};

// Claims an attendance reward for returning players
struct C2G_COMEBACKUSER_REWARD_REQ {
    std::uint8_t Reward_Num = 0;  // position of the reward, counted from 1
    std::uint8_t Check = 0;       // the game sends 1
};

struct C2G_COMEBACKUSER_REWARD_ACK {
    std::uint16_t Result = 0;
    std::uint8_t Reward_Num = 0;  // rewards claimed so far
    DateTime Reward_Date{};
};

// Claims an attendance reward for new players
struct C2G_NEWUSER_REWARD_REQ {
    std::uint8_t Reward_Num = 0;  // position of the reward, counted from 1
    std::uint8_t Check = 0;       // the game sends 1
};

struct C2G_NEWUSER_REWARD_ACK {
    std::uint16_t Result = 0;
    std::uint8_t Reward_Num = 0;  // rewards claimed so far
    DateTime Reward_Date{};
};

// Exchanges full summon mileage for a soldier
struct C2G_MILEAGE_BUY_REQ {
    std::uint8_t Check = 0;  // the game sends 1
};

struct C2G_MILEAGE_BUY_ACK {
    std::uint16_t Result = 0;
    SSoldierData SoldierData{};
};

// Transfers the player's points from achievements to the outside item market
struct C2G_ACHIEVEMENT_VELMORA_REWARD_REQ {
    std::int8_t Check = 0;  // the game sends 1
};

struct C2G_ACHIEVEMENT_VELMORA_REWARD_ACK {
    std::uint16_t Result = 0;
    std::int8_t Check = 0;
};

}  // namespace ServerNet::Protocol::Tcp
