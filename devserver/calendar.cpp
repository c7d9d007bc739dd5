#include "devserver/calendar.h"

#include <nlohmann/json.hpp>

#include "devserver/rules.h"

namespace Server {

std::vector<SInGameEvent> eventsOn(DateTime day) {
    static const auto week = nlohmann::json::parse(serverContent("calendar.json"), nullptr, true, true);
    constexpr const char* names[] = {"Sunday", "Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday"};
    std::vector<SInGameEvent> events;
    for (auto& event : week.at(names[std::chrono::weekday(day.day()).c_encoding()]))
        events.push_back({.eventtype = event.at("type").get<std::int16_t>(),
                          .value = event.value("value", 1.f),
                          .starttime = DateTime(day.day()),
                          .start_hour = event.value("from", 0),
                          .end_hour = event.value("to", 24)});
    return events;
}

}
