#pragma once
#include <array>
#include <cstdint>
#include <functional>
#include <optional>

#include "engine/singleton.h"

struct GuildRaidDungeon {
    std::int32_t id = 0;  // the web server's
};

// The dungeons of guilds and raids that the web server keeps.
class HollinDataManager : public CSingleton<HollinDataManager> {
public:
    std::optional<GuildRaidDungeon> GUILD_DUNGEON;
    std::array<std::optional<GuildRaidDungeon>, 3> RAID_DUNGEON;  // easy, normal, hard

    // Report a victory, and tell whether the web server has taken it.
    using Answered = std::function<void(bool ok)>;
    void ApiGuildDungeonComplete(const Answered& then);
    void ApiRaidDungeonComplete(const Answered& then);
};
