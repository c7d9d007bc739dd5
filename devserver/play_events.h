#pragma once
#include "devserver/world.h"

// What the play events have to say when a stage is entered. Of its win they hear by the deed.
namespace Server::PlayEvents {

bool isFestival(std::int32_t stage);

// Refuses a stage of the festival that is closed or used up for today. Gives the old coins that a win will bring.
int enter(World& world, User& user, std::int32_t stage);

}
