#pragma once
#include <optional>

#include "data/mode_tables.h"
#include "protocol/types.h"

// When a weekly dungeon is open: the same for its windows and for the server.
namespace WeeklyHours {
using DateTime = ServerNet::Protocol::Tcp::DateTime;

struct Hours {
    DateTime opens, closes;
};
std::optional<Hours> hoursAt(const CDailyDungeon& row, DateTime now);  // those that run, or the next; none: no day

struct State {
    enum { closed, open, paid } is = closed;
    DateTime until{};  // when it closes, or opens
    float left = 0;    // of the time that it is open: 1 at its beginning, 0 at its end
};
// The end of an opening that the player has paid for counts outside of the hours.
State stateAt(const CDailyDungeon& row, DateTime now, DateTime paidUntil = {});
}
