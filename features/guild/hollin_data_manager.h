#pragma once
#include "engine/singleton.h"

enum class DUNGEON_TYPE { easy, normal, hard, guild, none };

// The dungeons of guilds and raids that the web server keeps.
class HollinDataManager : public CSingleton<HollinDataManager> {
public:
    DUNGEON_TYPE DungeonGuildRaid = DUNGEON_TYPE::none;  // that the player is in
};
