#pragma once
#include "app/time_manager.h"
#include "features/guild/guild_manager.h"
#include "player/player_manager.h"

inline SGuildMember guildMember(std::int64_t pk, std::string name, int position, int level = 27) {
    return {.user_pk = pk,
            .guild_pk = 7,
            .nickname = std::move(name),
            .leadersoldier_code = pk % 2 ? 1015 : 1054,
            .level = level,
            .position = static_cast<std::int8_t>(position),
            .last_access_time = serverNow() - std::chrono::hours(26 * pk)};
}

// Makes the player a member of a guild of four. `position` is the player's rank, Common::eMaster for example.
inline void joinGuild(int position, std::int8_t buildingLevel = 5) {
    guild().DestroyInst();
    guild().GuildDataSetting({.guild_pk = 7,
                              .name = "The Hedge Club",
                              .text = "Quiet folk who like a good fight after tea.",
                              .emblem = 5,
                              .level = 6,
                              .exp = 700,
                              .member_count = 4,
                              .max_member_count = 20,
                              .notice = "Please shut the gate.",
                              .type = 2},
                             {guildMember(player().userpk, player().Nick, position),
                              guildMember(11, "Thistle", position == Common::eMaster ? 0 : Common::eMaster),
                              guildMember(12, "Foxglove", Common::eSubMaster), guildMember(13, "月見うどん", 0, 31)});
    guild().MemGuildCastle.level = guild().MemGuildMarket.level = guild().MemGuildTemple.level = buildingLevel;
    guild().MemGuildGallonFactory.level = buildingLevel;
}
