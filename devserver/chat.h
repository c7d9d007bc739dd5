#pragma once
#include <nlohmann/json.hpp>

#include "devserver/world.h"

namespace Server {

// A writer may say a few lines at once, then one a second. More is refused.
void countLine(Session& session);

// What the folk say: lines of content/server/talk.json, and none of the last few.
class FolkTalk {
public:
    explicit FolkTalk(std::uint64_t seed);
    std::string line(const char* kind, const std::string& name);  // "chat", "guild" or "posts"; in this name's script

    Dice dice;

private:
    nlohmann::json lines;
};

// Now and then one of the folk says something in the first channel, or in a player's guild.
class Chatter {
public:
    void run(World& world);

private:
    FolkTalk talk{std::random_device()()};
    DateTime next;
};

}
