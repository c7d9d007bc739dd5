#pragma once
#include <functional>

#include "engine/log.h"
#include "engine/singleton.h"

enum class DUNGEON_TYPE { easy, normal, hard, guild, none };

// The dungeons of guilds and raids that the web server keeps.
class HollinDataManager : public CSingleton<HollinDataManager> {
public:
    DUNGEON_TYPE DungeonGuildRaid = DUNGEON_TYPE::none;  // that the player is in

    // Report a victory, and tell whether the web server has taken it.
    using Answered = std::function<void(bool ok)>;
    void ApiGuildDungeonComplete(const Answered& then) { notBuiltYet("the dungeons of guilds"), then(false); }
    void ApiRaidDungeonComplete(const Answered& then) { notBuiltYet("the dungeons of raids"), then(false); }
};
