#pragma once
#include "devserver/user.h"

// The other players, of content/server/folk.json: ordinary users without an account. Each has a range of keys and a
// seed of their own, so that one more changes nothing for anybody else.
namespace Server {

struct Folk {
    Key pk;
    std::string name;
    int group;  // its place in the file
};
const std::vector<Folk>& folk();
inline bool isFolk(const User& user) { return user.own().account_pk == 0; }
User makeFolk(const Folk& one, DateTime now);

// As other players are told. The folk come back every day.
inline DateTime lastSeen(const User& user, DateTime now) {
    const auto seen = user.own().last_access_time;
    return isFolk(user) && seen < now ? now - (now - seen) % std::chrono::days(1) : seen;
}

}
