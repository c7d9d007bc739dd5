// Updates the guild from the player's data, which lacks the buildings and the gallons. A castle of level 0 makes the
// town request them.
#include "app/news.h"
#include "features/guild/guild_manager.h"

static const Listener loaded{News::playerLoaded, [](const C2G_USER_DATA_ACK& data) {
                                 guild().GuildDataSetting(data.GuildInfo, data.GuildMemberList);
                                 guild().MemGuildCastle = {};
                                 guild().sentTexts.clear();
                             }};
