#pragma once
#include <optional>

#include "data/mode_tables.h"
#include "protocol/types.h"

// The opening hours of weekly dungeons, shared by game and server.
namespace WeeklyHours {
using DateTime = ServerNet::Protocol::Tcp::DateTime;

struct Hours {
    DateTime opens, closes;
};
// Returns the current hours, or the next ones; nothing if the dungeon never opens.
std::optional<Hours> hoursAt(const CDailyDungeon& row, DateTime now);

struct State {
    enum { closed, open, paid } status = closed;
    DateTime until{};        // when it closes; if closed, when it opens
    float fractionLeft = 0;  // share of the opening time that is left, from 1 down to 0
};
// `paidUntil` is the end of an opening that the player has paid for. It matters only outside the regular hours.
State stateAt(const CDailyDungeon& row, DateTime now, DateTime paidUntil = {});
}
