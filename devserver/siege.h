#pragma once
#include "data/siege_rules.h"
#include "devserver/world.h"

namespace Server {

// A cheat: what the user wins in sieges counts tenfold.
void multiplySiegePoints(World& world, User& user, bool on);

// A player's engines of one side, by number: how far each kind is raised, also those that are still locked.
std::vector<SSiegeWeapon> enginesOf(const World& world, const User& user, SiegeRules::Side side);

// Those on these places, as they are now.
std::vector<SSiegeWeapon> enginesAt(const World& world, const User& user, SiegeRules::Side side,
                                    const SiegeRules::Slots& slots);

}
