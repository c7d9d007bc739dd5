#pragma once
#include "devserver/user.h"

// The folk are players that the server plays itself: ordinary users without an account, from content/server/folk.json.
// Each has its own range of keys and its own random seed, so that adding one doesn't change the others.
namespace Server {

struct Folk {
    Key pk;
    std::string name;
    int group;  // index in folk.json
};
const std::vector<Folk>& folk();
inline bool isFolk(const User& user) { return user.own().account_pk == 0; }
User makeFolk(const Folk& one, DateTime now);

// Returns when this player was last online, as others see it. For the folk, that is never more than a day ago.
inline DateTime lastSeen(const User& user, DateTime now) {
    const auto seen = user.own().last_access_time;
    return isFolk(user) && seen < now ? now - (now - seen) % std::chrono::days(1) : seen;
}

}
