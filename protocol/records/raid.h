#pragma once
#include "../types.h"
#include "dungeon.h"

namespace ServerNet::Protocol::Tcp {

// 0x2010
struct C2G_USER_DATA_RAID_ACK {
    std::vector<SRaidRoomInfo> RoomInfoList{};  // the player's raid rooms
    std::uint8_t Check = 0;                     // not read by the client
};

// 0x8409
struct C2G_RAID_SEARCH_REQ {
    std::uint8_t Check = 0;  // the client always sends 1
};

// 0x840A
struct C2G_RAID_SEARCH_ACK {
    std::uint16_t Result = 0;
    std::vector<SRaidRoomInfo> RoomInfoList{};  // every room the player can see; replaces the client's room list
};

// 0x840B
struct C2G_RAID_SEARCH_DETAIL_REQ {
    std::int64_t RoomNum = 0;  // key (UP) of the room to show
    std::uint8_t Check = 0;    // the client always sends 1
};

struct SRaidUser {
    std::int64_t PK = 0;  // the player's user key
    std::int32_t UL = 0;  // the player's level
    String UN{};          // the player's name
    std::int32_t LC = 0;  // soldier code of the player's leader
    std::uint8_t AC = 0;  // attacks the player has made on this boss
    std::int32_t DM = 0;  // damage the player has dealt to this boss
    std::uint8_t RR = 0;  // the player's damage rank
};

// 0x840C
struct C2G_RAID_SEARCH_DETAIL_ACK {
    std::uint16_t Result = 0;
    SRaidRoomInfo RoomInfo{};               // the room
    std::vector<SRaidUser> RoomUserList{};  // the players who attacked the room's boss: the damage ranking
};

// 0x8402
struct C2G_RAID_BATTLESTART_REQ {
    std::int64_t RoomNum = 0;                        // key (UP) of the room to fight in
    std::vector<std::int64_t> EnterSoldierPKList{};  // server ids of the soldiers of the raid formation
};

// 0x8403
struct C2G_RAID_BATTLESTART_ACK {
    std::uint16_t Result = 0;
    std::uint8_t Check = 0;  // not read by the client
};

// 0x8404
struct C2G_RAID_BATTLEEND_REQ {
    std::int64_t RoomNum = 0;  // key (UP) of the room that was fought in
    std::int32_t Damage = 0;   // damage dealt to the boss in this battle, rounded up
    std::uint8_t Check = 0;    // the client always sends 1
};

// 0x8405
struct C2G_RAID_BATTLEEND_ACK {
    std::uint16_t Result = 0;
    std::uint8_t Check = 0;  // not read by the client
};

// 0x8406
struct C2G_RAID_BATTLEEND_NTF {
    std::int64_t RoomNum = 0;  // key (UP) of the room whose boss was killed
    DateTime EndTime{};        // the room's new end time; stored as the boss's end time
};

// 0x8407
struct C2G_RAID_REWARD_REQ {
    std::int64_t RoomNum = 0;  // key (UP) of the room whose rewards are collected
    std::uint8_t Check = 0;    // the client always sends 1
};

// 0x8408
struct C2G_RAID_REWARD_ACK {
    std::uint16_t Result = 0;
    std::int32_t RewardCode_Damage = 0;  // mail-reward code of the damage-rank reward; 0: none
    std::int32_t RewardCode_Search = 0;  // mail-reward code of the reward for finding the boss; 0: none
    std::int32_t RewardCode_Join = 0;    // mail-reward code of the reward for joining; 0: none
    std::uint8_t Check = 0;              // not read by the client
};

// 0x8401
struct C2G_RAID_FIND_NTF {
    SRaidRoomInfo RaidRoomInfo{};  // the room of the boss that was found
};

}  // namespace ServerNet::Protocol::Tcp
