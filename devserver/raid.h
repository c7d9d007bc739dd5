#pragma once
#include "devserver/world.h"

// Raids: winning a boss stage can wake a beast. The player who found it and their friends fight it together.
namespace Server::Raids {

// Returns nullopt if no beast wakes.
std::optional<SRaidRoomInfo> wake(World& world, const User& user, std::int32_t stage, bool firstWin,
                                  std::chrono::minutes duration = std::chrono::hours(4));
int beastLevel(std::int32_t stage);  // level of the beasts that wake there

// A cheat: restores the beasts that the user hunts, as if nobody had attacked them yet.
void resetHunts(World& world, const User& user);

}
