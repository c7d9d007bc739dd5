#pragma once
#include "devserver/world.h"

namespace Server {

// Things that a player can do with each friend once a day: send them honour, or borrow their leader for a battle.
// Ending the friendship and renewing it doesn't allow them again.
enum class Favour { takesHonor, fights };
DateTime freeAgain(const World& world, const User& user, Key other, Favour favour);  // when it is free again; past: now
DateTime spend(World& world, User& user, Key other, Favour favour);  // uses it, and returns when it is free again

}
