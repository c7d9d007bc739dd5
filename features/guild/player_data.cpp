// Updates the guild from the player's data. Buildings and gallons are requested on the way into the town.
#include "app/news.h"
#include "features/guild/guild_manager.h"

static const Listener loaded{News::playerLoaded, [](const C2G_USER_DATA_ACK& data) {
                                 guild().GuildDataSetting(data.GuildInfo, data.GuildMemberList);
                                 guild().MemGuildCastle = {};
                                 guild().sentTexts.clear();
                             }};
