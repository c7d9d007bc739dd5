#pragma once
#include "devserver/world.h"

namespace Server {

// Returns a preset from content/server/players.json: what a new player begins with, as JSON text for makePlayer. Each
// change replaces a value, as in "gold=0". Throws if the preset or the value doesn't exist.
std::string playerPreset(const std::string& name, const std::vector<std::string>& changes = {});
User makePlayer(const std::string& preset, DateTime now, const std::function<Key()>& nextPk);

// Return the user's data as the game would load it now, and the five messages that carry it.
C2G_USER_DATA_ACK dataOf(const World& world, const User& user);
std::vector<Message> partsOf(const C2G_USER_DATA_ACK& data);

inline DateTime nextMidnight(DateTime now) { return DateTime(now.day() + std::chrono::days(1)); }
inline DateTime nextMonday(DateTime now) {
    return nextMidnight(now) + (std::chrono::Monday - nextMidnight(now).weekday());
}

}
