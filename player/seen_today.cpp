#include "player/seen_today.h"

#include "engine/clock.h"
#include "engine/prefs.h"
#include "player/player_manager.h"

namespace {
std::string keyOf(const std::string& what) { return player().Nick + what; }

std::chrono::year_month_day date() { return std::chrono::floor<std::chrono::days>(Clock::date()); }
int dayOfMonth() { return static_cast<int>(unsigned(date().day())); }
int month() { return static_cast<int>(unsigned(date().month())); }

std::string monthKey(const std::string& what) { return what + "_M" + player().Nick; }
std::string dayKey(const std::string& what) { return what + "_D" + player().Nick; }
}

// Only the day of the month is stored. So a mark from the same day of an earlier month counts, too.
bool seenToday(const std::string& what) {
    const auto key = keyOf(what);
    if (Prefs::has(key) && Prefs::get(key, 0) != dayOfMonth()) Prefs::remove(key);
    return Prefs::has(key);
}

void markSeenToday(const std::string& what) { Prefs::set(keyOf(what), dayOfMonth()); }

bool lookedToday(const std::string& what) {
    return Prefs::get(monthKey(what), 0) == month() && Prefs::get(dayKey(what), 0) == dayOfMonth();
}

bool firstLookToday(const std::string& what) {
    if (lookedToday(what)) return false;
    Prefs::set(monthKey(what), month());
    Prefs::set(dayKey(what), dayOfMonth());
    return true;
}
