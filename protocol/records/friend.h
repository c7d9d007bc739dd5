#pragma once
#include "../types.h"
#include "core.h"
#include "player_state.h"

namespace ServerNet::Protocol::Tcp {

struct C2G_FRIEND_REQUEST_REQ {
    std::int64_t OtherUserPK = 0;
};

struct C2G_FRIEND_REQUEST_ACK {
    std::uint16_t Result = 0;
    std::uint8_t Check = 0;
};

struct C2G_FRIEND_ACCEPT_REQ {
    std::int64_t OtherUserPK = 0;  // the player whose request is accepted
};

struct C2G_FRIEND_ACCEPT_ACK {
    std::uint16_t Result = 0;
    SAcceptFriend AcceptFriend{};
};

struct C2G_FRIEND_DELETE_REQ {
    std::int64_t OtherUserPK = 0;
};

struct C2G_FRIEND_DELETE_ACK {
    std::uint16_t Result = 0;
    std::int64_t OtherUserPK = 0;
    std::int32_t DeleteCount = 0;  // the player's friend deletions today
    std::int8_t Check = 0;
};

// Unused: the friend window sends C2G_FRIEND_HONOR_TYPE2_REQ instead
struct C2G_FRIEND_HONOR_REQ {
    std::int64_t OtherUserPK = 0;
};

struct C2G_FRIEND_HONOR_ACK {
    std::uint16_t Result = 0;
    std::int64_t OtherUser_PK = 0;
    DateTime NextTime{};  // when honor can be sent to this friend again
};

struct C2G_FRIEND_SEARCH_REQ {
    String Search_Nickname{};
};

struct C2G_FRIEND_SEARCH_ACK {
    std::uint16_t Result = 0;
    std::vector<SRecommendFriend> RecommendFriend{};
};

struct C2G_FRIEND_SEARCH_RECOMMEND_REQ {
    std::int8_t Check = 0;  // the game sends 1
};

struct C2G_FRIEND_SEARCH_RECOMMEND_ACK {
    std::uint16_t Result = 0;
    std::vector<SRecommendFriend> RecommendFriendList{};
};

// Requests another player's soldiers and items
struct C2G_FRIEND_SEARCH_DETAIL_REQ {
    std::int64_t Search_User_PK = 0;
    std::int8_t Check = 0;  // always 0
};

struct C2G_FRIEND_SEARCH_DETAIL_ACK {
    std::uint16_t Result = 0;
    std::vector<SSoldierData> SoldierdataList{};
    std::vector<SItemData> ItemdataList{};
};

// Declines a friend request
struct C2G_FRIEND_REQUEST_CANCLE_REQ {
    std::int64_t OtherUserPK = 0;
};

struct C2G_FRIEND_REQUEST_CANCLE_ACK {
    std::uint16_t Result = 0;
    std::int64_t OtherUserPK = 0;
    std::int8_t Check = 0;
};

}  // namespace ServerNet::Protocol::Tcp
