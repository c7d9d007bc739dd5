#pragma once
#include "../types.h"
#include "core.h"
#include "player_state.h"

namespace ServerNet::Protocol::Tcp {

// 0x3901
struct C2G_FRIEND_REQUEST_REQ {
    std::int64_t OtherUserPK = 0;  // user id of the player asked
};

// 0x3902
struct C2G_FRIEND_REQUEST_ACK {
    std::uint16_t Result = 0;
    std::uint8_t Check = 0;
};

// 0x3903
struct C2G_FRIEND_ACCEPT_REQ {
    std::int64_t OtherUserPK = 0;  // user id of the player whose request is accepted
};

// 0x3904
struct C2G_FRIEND_ACCEPT_ACK {
    std::uint16_t Result = 0;
    SAcceptFriend AcceptFriend{};  // the new friend (Part 4.105)
};

// 0x3905
struct C2G_FRIEND_DELETE_REQ {
    std::int64_t OtherUserPK = 0;  // user id of the friend to remove
};

// 0x3906
struct C2G_FRIEND_DELETE_ACK {
    std::uint16_t Result = 0;
    std::int64_t OtherUserPK = 0;  // user id of the friend removed
    std::int32_t DeleteCount = 0;  // the player's count of friend deletions
    std::int8_t Check = 0;
};

// 0x3907
struct C2G_FRIEND_HONOR_REQ {
    std::int64_t OtherUserPK = 0;  // user id of the friend
};

// 0x3908
struct C2G_FRIEND_HONOR_ACK {
    std::uint16_t Result = 0;
    std::int64_t OtherUser_PK = 0;  // user id of the friend
    DateTime NextTime{};            // time from which honor may be sent to this friend again
};

// 0x3909
struct C2G_FRIEND_SEARCH_REQ {
    String Search_Nickname{};  // nickname searched
};

// 0x390A
struct C2G_FRIEND_SEARCH_ACK {
    std::uint16_t Result = 0;
    std::vector<SRecommendFriend> RecommendFriend{};  // players found (Part 4.105)
};

// 0x390B
struct C2G_FRIEND_SEARCH_RECOMMEND_REQ {
    std::int8_t Check = 0;  // 1 from the client
};

// 0x390C
struct C2G_FRIEND_SEARCH_RECOMMEND_ACK {
    std::uint16_t Result = 0;
    std::vector<SRecommendFriend> RecommendFriendList{};  // recommended players (Part 4.105)
};

// 0x390D
struct C2G_FRIEND_SEARCH_DETAIL_REQ {
    std::int64_t Search_User_PK = 0;  // user id of the player to look at
    std::int8_t Check = 0;            // 0 from the client
};

// 0x390E
struct C2G_FRIEND_SEARCH_DETAIL_ACK {
    std::uint16_t Result = 0;
    std::vector<SSoldierData> SoldierdataList{};  // the player's soldiers (Part 4.103)
    std::vector<SItemData> ItemdataList{};        // the player's items (Part 4.103)
};

// 0x390F
struct C2G_FRIEND_REQUEST_CANCLE_REQ {
    std::int64_t OtherUserPK = 0;  // user id of the other player
};

// 0x3910
struct C2G_FRIEND_REQUEST_CANCLE_ACK {
    std::uint16_t Result = 0;
    std::int64_t OtherUserPK = 0;  // user id of the other player
    std::int8_t Check = 0;
};

}  // namespace ServerNet::Protocol::Tcp
