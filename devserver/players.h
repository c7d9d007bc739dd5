#pragma once
#include "devserver/world.h"

namespace Server {

// A player of content/server/players.json, as JSON. Each change reads "gold=0". Throws at a name that it lacks.
std::string playerSeed(const std::string& name, const std::vector<std::string>& changes = {});
User makePlayer(const std::string& seed, DateTime now, const std::function<Key()>& nextPk);

// A user's data as the game gets it now, and the five messages in which that travels.
C2G_USER_DATA_ACK dataOf(const World& world, const User& user);
std::vector<Message> partsOf(const C2G_USER_DATA_ACK& data);

inline DateTime nextMidnight(DateTime now) { return DateTime(now.day() + std::chrono::days(1)); }
inline DateTime nextMonday(DateTime now) {
    return nextMidnight(now) + (std::chrono::Monday - nextMidnight(now).weekday());
}

}
