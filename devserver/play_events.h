#pragma once
#include "devserver/world.h"

// Play events are temporary offers, such as the festival and the exchange of old coins. These functions are called when
// a player enters a stage. A win is reported as Deed::stageWon.
namespace Server::PlayEvents {

bool isFestival(std::int32_t stage);

// Refuses the request if a festival stage is closed or has been won often enough today. Returns the number of old coins
// that a win will bring.
int enter(World& world, User& user, std::int32_t stage);

}
