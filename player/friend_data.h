#pragma once
#include <cstdint>
#include <string>

#include "protocol/records.h"

// Another player, and the soldier that they lend.
struct CFriendData {
    std::int64_t UserPK = 0;        // of a request: who asks
    std::int64_t FriendUserPK = 0;  // 0: nobody
    DateTime FriendRent{};          // from when the soldier can be borrowed again
    std::string NicName = {};
    std::int32_t UserLevel = 0;
    std::int32_t LeaderCode = 0;
    std::int32_t LeaderLevel = 0, LeaderLevel2 = 0;  // its enchant level; its level
    DateTime LogoutTime{};
};

struct CMyFriendData : CFriendData {
    std::int64_t key = 0;        // the other player, whichever list this is of
    DateTime FriendHonorTime{};  // from when honor can be sent again
};
