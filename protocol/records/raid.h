#pragma once
#include "../types.h"
#include "dungeon.h"

namespace ServerNet::Protocol::Tcp {

// Sent unasked at login
struct C2G_USER_DATA_RAID_ACK {
    std::vector<SRaidRoomInfo> RoomInfoList{};  // the player's raid rooms
    std::uint8_t Check = 0;                     // not read by the client
};

// Asks for every raid that the player can see
struct C2G_RAID_SEARCH_REQ {
    std::uint8_t Check = 0;  // always 1
};

struct C2G_RAID_SEARCH_ACK {
    std::uint16_t Result = 0;
    std::vector<SRaidRoomInfo> RoomInfoList{};  // every room the player can see; replaces the client's room list
};

// Asks for one raid and its damage ranking
struct C2G_RAID_SEARCH_DETAIL_REQ {
    std::int64_t RoomNum = 0;  // UP of the room
    std::uint8_t Check = 0;    // always 1
};

// A player of a raid's damage ranking
struct SRaidUser {
    std::int64_t PK = 0;  // the player's user key
    std::int32_t UL = 0;
    String UN{};          // the player's name
    std::int32_t LC = 0;  // soldier code of the player's leader
    std::uint8_t AC = 0;  // attacks the player has made on this boss
    std::int32_t DM = 0;  // damage the player has dealt to this boss
    std::uint8_t RR = 0;  // the player's damage rank
};

struct C2G_RAID_SEARCH_DETAIL_ACK {
    std::uint16_t Result = 0;
    SRaidRoomInfo RoomInfo{};
    std::vector<SRaidUser> RoomUserList{};  // the players who attacked the room's boss: the damage ranking
};

struct C2G_RAID_BATTLESTART_REQ {
    std::int64_t RoomNum = 0;                        // UP of the room
    std::vector<std::int64_t> EnterSoldierPKList{};  // server ids of the soldiers of the raid formation
};

struct C2G_RAID_BATTLESTART_ACK {
    std::uint16_t Result = 0;
    std::uint8_t Check = 0;  // not read by the client
};

struct C2G_RAID_BATTLEEND_REQ {
    std::int64_t RoomNum = 0;  // UP of the room
    std::int32_t Damage = 0;   // damage dealt to the boss, rounded up; 0 when given up
    std::uint8_t Check = 0;    // always 1
};

struct C2G_RAID_BATTLEEND_ACK {
    std::uint16_t Result = 0;
    std::uint8_t Check = 0;  // not read by the client
};

// A raid's boss was killed
struct C2G_RAID_BATTLEEND_NTF {
    std::int64_t RoomNum = 0;  // UP of the room
    DateTime EndTime{};        // the room's new end time; stored as the boss's end time
};

struct C2G_RAID_REWARD_REQ {
    std::int64_t RoomNum = 0;  // UP of the room
    std::uint8_t Check = 0;    // always 1
};

struct C2G_RAID_REWARD_ACK {
    std::uint16_t Result = 0;
    std::int32_t RewardCode_Damage = 0;  // mail-reward code of the damage-rank reward; 0: none
    std::int32_t RewardCode_Search = 0;  // mail-reward code of the reward for finding the boss; 0: none
    std::int32_t RewardCode_Join = 0;    // mail-reward code of the reward for joining; 0: none
    std::uint8_t Check = 0;              // not read by the client
};

// A raid boss was found
struct C2G_RAID_FIND_NTF {
    SRaidRoomInfo RaidRoomInfo{};  // the room of the boss that was found
};

}  // namespace ServerNet::Protocol::Tcp
