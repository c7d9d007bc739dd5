#pragma once
#include <algorithm>

#include "protocol/records.h"

// Rules of the guilds' daily battle for ten zones, shared by game and server.
namespace GuildBattle {
constexpr int zones = 10, maxFighters = 30;
constexpr std::chrono::hours begins{12}, ends{22};  // times of day

// Returns the points that a zone has earned since `occupy_time`, which lies in the future while the zone is under
// attack.
inline int pointsEarned(const SGuildOccupyInfo& zone, DateTime now) {
    constexpr int pointsPerMinute = 4;
    const auto minutes = std::chrono::floor<std::chrono::minutes>(now - zone.occupy_time).count();
    return zone.user_pk ? pointsPerMinute * static_cast<int>(std::max<std::int64_t>(minutes, 0)) : 0;
}

// Returns for how many seconds a conquered zone is still reserved for the guild that won it. Whole minutes are left
// out: the server reserves zones for less than a minute.
inline int reservedSeconds(const SGuildOccupyInfo& zone, DateTime now) {
    const auto left = std::chrono::floor<std::chrono::seconds>(zone.limited_time - now).count();
    return static_cast<int>(std::max<std::int64_t>(left, 0) % 60);
}

inline bool canOccupy(const SGuildOccupyInfo& zone, std::int64_t guild, DateTime now) {
    return !zone.user_pk && (!zone.guild_pk || zone.guild_pk == guild || reservedSeconds(zone, now) == 0);
}
}
