#pragma once
#include <algorithm>

#include "protocol/records.h"

// The guilds' daily battle for ten zones, as game and server both reckon it.
namespace GuildBattle {
constexpr int zones = 10, mostFighters = 30;
constexpr std::chrono::hours begins{12}, ends{22};  // on each day

// What holding a zone has earned since `occupy_time`. That lies ahead while somebody fights there.
inline int earned(const SGuildOccupyInfo& zone, DateTime now) {
    constexpr int ofMinute = 4;
    const auto minutes = std::chrono::floor<std::chrono::minutes>(now - zone.occupy_time).count();
    return zone.user_pk ? ofMinute * static_cast<int>(std::max<std::int64_t>(minutes, 0)) : 0;
}

// The seconds for which only the guild that has won a zone may take it. The server never keeps one for a minute.
inline int keptFor(const SGuildOccupyInfo& zone, DateTime now) {
    const auto left = std::chrono::floor<std::chrono::seconds>(zone.limited_time - now).count();
    return static_cast<int>(std::max<std::int64_t>(left, 0) % 60);
}

inline bool mayTake(const SGuildOccupyInfo& zone, std::int64_t guild, DateTime now) {
    return !zone.user_pk && (!zone.guild_pk || zone.guild_pk == guild || keptFor(zone, now) == 0);
}
}
