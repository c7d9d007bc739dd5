#include "features/guild/hollin_data_manager.h"

#include "battle/dungeon_run.h"
#include "engine/log.h"
#include "features/market/calls.h"

void HollinDataManager::ApiGuildDungeonComplete(const Answered& then) {
    if (!GUILD_DUNGEON) {
        notBuiltYet("the dungeons of guilds");
        return then(false);
    }
    Market::ApiGuildDungeonComplete(GUILD_DUNGEON->id, then);
}

void HollinDataManager::ApiRaidDungeonComplete(const Answered& then) {
    const int type = static_cast<int>(dungeonRun().DungeonGuildRaid);
    if (type >= std::ssize(RAID_DUNGEON)) return Market::ApiRaidDungeonComplete(type, {}, then);
    if (!RAID_DUNGEON[type]) {
        notBuiltYet("the dungeons of raids");
        return then(false);
    }
    Market::ApiRaidDungeonComplete(type, RAID_DUNGEON[type]->id, then);
}
