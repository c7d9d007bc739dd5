#pragma once
#include "../types.h"

namespace ServerNet::Protocol::Tcp {

// Sends honor to a friend
struct C2G_FRIEND_HONOR_TYPE2_REQ {
    std::int64_t OtherUserPK = 0;
};

struct C2G_FRIEND_HONOR_TYPE2_ACK {
    std::uint16_t Result = 0;
    std::int64_t OtherUser_PK = 0;
    DateTime NextTime{};             // when honor can be sent to that friend again
    std::int32_t ChangeMyHonor = 0;  // the player's honor after sending
};

struct C2G_FRIEND_REFER_INFO_REQ {
    std::uint8_t check = 0;
};

// The player's referral code and the invitations so far
struct C2G_FRIEND_REFER_INFO_ACK {
    std::uint16_t Result = 0;
    String unique_code{};          // the player's own referral code
    String refer_code{};           // the code of the player who invited this one
    std::int32_t count = 0;        // players invited
    std::int32_t rewardstate = 0;  // claimed rewards: bit n−1 stands for step n
    std::uint8_t check = 0;        // not read by the client
};

// Registers the player who invited this one
struct C2G_FRIEND_REFER_CODE_INSERT_REQ {
    String refer_code{};
    std::uint8_t check = 0;  // the game sends 1
};

struct C2G_FRIEND_REFER_CODE_INSERT_ACK {
    std::uint16_t Result = 0;
    std::uint8_t check = 0;  // not read by the client
};

// Claims a reward for inviting players
struct C2G_FRIEND_REFER_REWARD_REQ {
    std::int32_t index = 0;  // the reward step, 1 to 6
    std::uint8_t check = 0;  // the game sends 1
};

struct C2G_FRIEND_REFER_REWARD_ACK {
    std::uint16_t Result = 0;
    std::int32_t rewardstate = 0;  // claimed rewards: bit n−1 stands for step n
    std::uint8_t check = 0;        // not read by the client
};

}  // namespace ServerNet::Protocol::Tcp
