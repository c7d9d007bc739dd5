#pragma once
#include "protocol/types.h"

// The arena and the guilds' battles rest for the first hour of each day, siege and crusade for that of each Monday: the
// same for the game and for the server.
namespace Pauses {
using DateTime = ServerNet::Protocol::Tcp::DateTime;

constexpr DateTime endOfDaily(DateTime now) { return DateTime(now.day()) + std::chrono::hours(1); }
constexpr bool daily(DateTime now) { return now < endOfDaily(now); }
constexpr bool weekly(DateTime now) { return now.weekday() == std::chrono::Monday && daily(now); }
}
