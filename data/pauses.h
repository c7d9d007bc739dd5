#pragma once
#include "protocol/types.h"

// Daily and weekly breaks, shared by game and server: the arena and the guild battles are closed for the first hour of
// each day, siege and crusade for the first hour of each Monday.
namespace Pauses {
using DateTime = ServerNet::Protocol::Tcp::DateTime;

constexpr DateTime endOfDailyPause(DateTime now) { return DateTime(now.day()) + std::chrono::hours(1); }
constexpr bool isDailyPause(DateTime now) { return now < endOfDailyPause(now); }
constexpr bool isWeeklyPause(DateTime now) { return now.weekday() == std::chrono::Monday && isDailyPause(now); }
}
