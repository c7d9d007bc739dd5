#pragma once
#include "devserver/world.h"

namespace Server {

// Things that a player can do with each friend once a day: send them honour, or borrow their leader for a battle.
// Ending the friendship and renewing it doesn't allow them again.
enum class Favour { sendHonor, borrowLeader };
// Both return when the favour is available again. A time in the past means that it is available now.
DateTime availableFrom(const World& world, const User& user, Key other, Favour favour);
DateTime useFavour(World& world, User& user, Key other, Favour favour);

}
