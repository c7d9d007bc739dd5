#include "player/seen_today.h"

#include "engine/clock.h"
#include "engine/prefs.h"
#include "player/player_manager.h"

namespace {
std::string keyOf(const std::string& what) { return player().Nick + what; }

std::chrono::year_month_day date() { return std::chrono::floor<std::chrono::days>(Clock::date()); }
int dayOfMonth() { return static_cast<int>(unsigned(date().day())); }
}

// Only the day of the month is stored. So a mark from the same day of an earlier month counts, too.
bool seenToday(const std::string& what) {
    const auto key = keyOf(what);
    if (Prefs::has(key) && Prefs::get(key, 0) != dayOfMonth()) Prefs::remove(key);
    return Prefs::has(key);
}

void markSeenToday(const std::string& what) { Prefs::set(keyOf(what), dayOfMonth()); }

bool firstLookToday(const std::string& what) {
    const auto monthKey = what + "_M" + player().Nick, dayKey = what + "_D" + player().Nick;
    const int month = static_cast<int>(unsigned(date().month()));
    if (Prefs::get(monthKey, 0) == month && Prefs::get(dayKey, 0) == dayOfMonth()) return false;
    Prefs::set(monthKey, month);
    Prefs::set(dayKey, dayOfMonth());
    return true;
}
