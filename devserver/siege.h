#pragma once
#include "data/siege_rules.h"
#include "devserver/world.h"

namespace Server {

// A cheat: multiplies the points that the user wins in sieges by ten.
void multiplySiegePoints(World& world, User& user, bool on);

// Returns the player's siege engines for one side in the order of their numbers, with the levels they have reached.
// Includes engines that are still locked.
std::vector<SSiegeWeapon> enginesOf(const World& world, const User& user, SiegeRules::Side side);

// Returns the engines placed in these slots, with their present levels.
std::vector<SSiegeWeapon> enginesAt(const World& world, const User& user, SiegeRules::Side side,
                                    const SiegeRules::Slots& slots);

}
