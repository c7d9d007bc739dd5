#pragma once
#include "devserver/world.h"

namespace Server {

// What a friend is good for once a day, however often the two part and befriend each other again.
enum class Favour { takesHonor, fights };
DateTime freeAgain(const World& world, const User& user, Key other, Favour favour);  // not later than now: at once
DateTime spend(World& world, User& user, Key other, Favour favour);                  // gives when it is free again

}
