#pragma once
#include <functional>

#include "devserver/world.h"

namespace Server {

// A player of content/server/players.json, as JSON. Each change reads "gold=0". Throws at a name that it lacks.
std::string playerSeed(const std::string& name, const std::vector<std::string>& changes = {});
User makePlayer(const std::string& seed, DateTime now, const std::function<std::int64_t()>& nextPk);

// What time does while nobody looks: keys come back, and the next resets lie ahead.
void bringUpToDate(C2G_USER_DATA_ACK& data, DateTime now);

// The five messages in which a user's record travels.
std::vector<Message> partsOf(const C2G_USER_DATA_ACK& data);

std::string serverContent(const std::string& name);  // a file of content/server/

}
