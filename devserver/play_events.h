#pragma once
#include "devserver/world.h"

// Play events are temporary offers, such as the festival and the exchange of old coins.
namespace Server::PlayEvents {

bool isFestival(std::int32_t stage);

// Called when a player enters a story, hell or festival stage. Refuses the request if a festival stage is closed or has
// been won often enough today. Returns the number of old coins that a win will bring.
int enter(World& world, User& user, std::int32_t stage);

}
