// What the server tells of the guild when it tells of the player.
#include "app/news.h"
#include "features/guild/guild_manager.h"

static const Listener loaded{News::playerLoaded, [](const C2G_USER_DATA_ACK& data) {
                                 CGuildManager::GetInst().GuildDataSetting(data.GuildInfo, data.GuildMemberList);
                             }};
