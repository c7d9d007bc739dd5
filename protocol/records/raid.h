#pragma once
#include "../types.h"
#include "dungeon.h"

namespace ServerNet::Protocol::Tcp {

// Pushed by the server at login
struct C2G_USER_DATA_RAID_ACK {
    std::vector<SRaidRoomInfo> RoomInfoList{};
    std::uint8_t Check = 0;  // not read by the client
};

// Requests all raids that the player can see
struct C2G_RAID_SEARCH_REQ {
    std::uint8_t Check = 0;  // the game sends 1
};

struct C2G_RAID_SEARCH_ACK {
    std::uint16_t Result = 0;
    std::vector<SRaidRoomInfo> RoomInfoList{};  // all rooms that the player can see; replaces the client's list
};

// Requests a raid and its damage ranking
struct C2G_RAID_SEARCH_DETAIL_REQ {
    std::int64_t RoomNum = 0;  // UP of the room
    std::uint8_t Check = 0;    // the game sends 1
};

// A player in a raid's damage ranking
struct SRaidUser {
    std::int64_t PK = 0;  // user id
    std::int32_t UL = 0;
    String UN{};          // the player's name
    std::int32_t LC = 0;  // code of the player's leader soldier
    std::uint8_t AC = 0;  // attacks on this boss
    std::int32_t DM = 0;  // damage dealt to this boss
    std::uint8_t RR = 0;  // rank by damage
};

struct C2G_RAID_SEARCH_DETAIL_ACK {
    std::uint16_t Result = 0;
    SRaidRoomInfo RoomInfo{};
    std::vector<SRaidUser> RoomUserList{};  // the damage ranking
};

struct C2G_RAID_BATTLESTART_REQ {
    std::int64_t RoomNum = 0;  // UP of the room
    std::vector<std::int64_t> EnterSoldierPKList{};
};

struct C2G_RAID_BATTLESTART_ACK {
    std::uint16_t Result = 0;
    std::uint8_t Check = 0;  // not read by the client
};

struct C2G_RAID_BATTLEEND_REQ {
    std::int64_t RoomNum = 0;  // UP of the room
    std::int32_t Damage = 0;   // damage dealt to the boss, rounded up; 0 if the player gave up
    std::uint8_t Check = 0;    // the game sends 1
};

struct C2G_RAID_BATTLEEND_ACK {
    std::uint16_t Result = 0;
    std::uint8_t Check = 0;  // not read by the client
};

// Pushed by the server: the boss of a raid was killed
struct C2G_RAID_BATTLEEND_NTF {
    std::int64_t RoomNum = 0;  // UP of the room
    DateTime EndTime{};        // when the room closes now
};

struct C2G_RAID_REWARD_REQ {
    std::int64_t RoomNum = 0;  // UP of the room
    std::uint8_t Check = 0;    // the game sends 1
};

struct C2G_RAID_REWARD_ACK {
    std::uint16_t Result = 0;
    std::int32_t RewardCode_Damage = 0;  // mail reward code for the damage rank; 0 for none
    std::int32_t RewardCode_Search = 0;  // mail reward code for finding the boss; 0 for none
    std::int32_t RewardCode_Join = 0;    // mail reward code for joining; 0 for none
    std::uint8_t Check = 0;              // not read by the client
};

// Pushed by the server: a raid boss was found
struct C2G_RAID_FIND_NTF {
    SRaidRoomInfo RaidRoomInfo{};
};

}  // namespace ServerNet::Protocol::Tcp
