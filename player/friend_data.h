#pragma once
#include <cstdint>
#include <string>

#include "protocol/records.h"

// Another player, and their leader soldier, which can be borrowed for a battle.
struct CFriendData {
    std::int64_t UserPK = 0;        // never read
    std::int64_t FriendUserPK = 0;  // the friend's user id, 0 for nobody; in a friend request, the player's own
    DateTime FriendRent{};          // when the soldier can be borrowed again
    std::string NicName = {};
    std::int32_t UserLevel = 0;
    std::int32_t LeaderCode = 0;
    std::int32_t LeaderLevel = 0, LeaderLevel2 = 0;  // enchant level and level of the soldier
    DateTime LogoutTime{};
};

struct CMyFriendData : CFriendData {
    std::int64_t key = 0;        // user id of the other player
    DateTime FriendHonorTime{};  // when honor can be sent again
};
