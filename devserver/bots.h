#pragma once
#include "devserver/user.h"

// Bots are players that the server controls: ordinary users without an account, from content/server/bots.json. Each bot
// has its own range of keys and its own random seed, so that adding one at the end of a group doesn't change the
// others.
namespace Server {

struct Bot {
    Key pk;
    std::string name;
    int group;  // index in bots.json
};
const std::vector<Bot>& bots();
inline bool isBot(const User& user) { return user.own().account_pk == 0; }
Key botNamed(const std::string& name);  // throws if there is no such bot
User makeBot(const Bot& bot, DateTime now);

// Returns when this player was last online, as others see it. For a bot, that is never more than a day ago.
inline DateTime lastSeen(const User& user, DateTime now) {
    const auto seen = user.own().last_access_time;
    return isBot(user) && seen < now ? now - (now - seen) % std::chrono::days(1) : seen;
}

}
