#pragma once
#include "protocol/types.h"

// Daily and weekly breaks, shared by game and server: the arena and the guild battles are closed for the first hour of
// each day, siege and crusade for the first hour of each Monday.
namespace Pauses {
using DateTime = ServerNet::Protocol::Tcp::DateTime;

constexpr DateTime endOfDaily(DateTime now) { return DateTime(now.day()) + std::chrono::hours(1); }
constexpr bool daily(DateTime now) { return now < endOfDaily(now); }
constexpr bool weekly(DateTime now) { return now.weekday() == std::chrono::Monday && daily(now); }
}
