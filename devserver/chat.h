#pragma once
#include "devserver/world.h"

namespace Server {

// Now and then one of the folk says a line of content/server/talk.json in the first channel.
class Chatter {
public:
    void run(World& world);

private:
    Dice dice{std::random_device()()};
    DateTime next;
};

// One of the lines of a kind ("chat", "posts"), in the script of this name.
std::string folkWords(Dice& dice, const char* kind, const std::string& name);

}
