#pragma once
#include <cstdint>
#include <string>

// Another player, and the soldier that they lend.
struct CFriendData {
    std::int64_t FriendUserPK = 0;  // 0: nobody
    std::string NicName = {};
    std::int32_t UserLevel = 0;
    std::int32_t LeaderCode = 0, LeaderLevel = 0;
};
