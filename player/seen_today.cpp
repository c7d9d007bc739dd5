#include "player/seen_today.h"

#include "engine/clock.h"
#include "engine/prefs.h"
#include "player/player_manager.h"

namespace {
std::string keyOf(const std::string& what) { return player().Nick + what; }

int today() {
    const std::chrono::year_month_day date(std::chrono::floor<std::chrono::days>(Clock::date()));
    return static_cast<int>(unsigned(date.day()));
}
}

bool seenToday(const std::string& what) {
    const auto key = keyOf(what);
    if (Prefs::has(key) && Prefs::get(key, 0) != today()) Prefs::remove(key);
    return Prefs::has(key);
}

void markSeenToday(const std::string& what) { Prefs::set(keyOf(what), today()); }
