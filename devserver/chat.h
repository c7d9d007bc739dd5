#pragma once
#include "devserver/world.h"

namespace Server {

// A writer may say a few lines at once, then one a second. More is refused.
void countLine(Session& session);

// Now and then one of the folk says a line of content/server/talk.json in the first channel, or in a player's guild.
class Chatter {
public:
    void run(World& world);

private:
    Dice dice{std::random_device()()};
    DateTime next;
};

// One of the lines of a kind ("chat", "guild", "posts"), in the script of this name, and none of the last few.
std::string folkWords(Dice& dice, const char* kind, const std::string& name);

}
