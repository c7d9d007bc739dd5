#pragma once
#include "protocol/records.h"

namespace Server {

// Returns the timed events of a day, which content/server/calendar.json lists by weekday.
std::vector<SInGameEvent> eventsOn(DateTime day);

}
