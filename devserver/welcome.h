#pragma once
#include "devserver/user.h"

// New players, and players who return after a long absence, have two weeks to collect six gifts. The game reads the
// kind from town_pk and the end from last_townout_time.
namespace Server::Welcome {

enum Kind { comeback = 1, newcomer };

inline void begin(User& user, Kind kind, DateTime now) {
    user.own().town_pk = kind;
    user.own().last_townout_time = now + std::chrono::days(14);
}

}
