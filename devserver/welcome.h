#pragma once
#include "devserver/user.h"

// Newcomers, and players who come back after long, have two weeks to take six gifts.
namespace Server::Welcome {

enum Kind { comeback = 1, newcomer };

inline void begin(User& user, Kind kind, DateTime now) {
    user.own().town_pk = kind;
    user.own().last_townout_time = now + std::chrono::days(14);
}

}
