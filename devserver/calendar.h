#pragma once
#include "protocol/records.h"

namespace Server {

// The timed events of that day, by the week of content/server/calendar.json.
std::vector<SInGameEvent> eventsOn(DateTime day);

}
