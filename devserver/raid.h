#pragma once
#include "devserver/world.h"

// The beasts that a won stage wakes. Their finder and the finder's friends wear them down together.
namespace Server::Raids {

// Or none
std::optional<SRaidRoomInfo> wake(World& world, const User& user, std::int32_t stage, bool firstWin,
                                  std::chrono::minutes stays = std::chrono::hours(4));
int levelIn(std::int32_t stage);  // of the beasts there

// The beasts that the user hunts are unhurt again, as if nobody had attacked them yet.
void beginAnew(World& world, const User& user);

}
