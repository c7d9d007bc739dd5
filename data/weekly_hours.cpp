#include "data/weekly_hours.h"

#include <algorithm>

namespace WeeklyHours {
namespace {
// Whether `a` is the better choice. Current hours come before future ones; of current hours the last to close is
// better, of future ones the first to open.
bool isBetter(const Hours& a, const Hours& b, DateTime now) {
    const bool isOpen = a.opens <= now;
    return isOpen != (b.opens <= now) ? isOpen : isOpen ? a.closes > b.closes : a.opens < b.opens;
}

float share(DateTime::Ticks part, DateTime::Ticks whole) {
    return whole.count() > 0 ? static_cast<float>(std::clamp(std::chrono::duration<double>(part) / whole, 0., 1.)) : 0;
}
}

// Also looks at last week and next week, since hours may continue past midnight, and today's may be over.
std::optional<Hours> hoursAt(const CDailyDungeon& row, DateTime now) {
    using namespace std::chrono;
    std::optional<Hours> best;
    for (std::size_t slot = 0; slot < row.eDay.size(); ++slot) {
        if (row.eDay[slot] < 1 || row.eDay[slot] > 7) continue;
        const auto next = now.day() + (weekday(row.eDay[slot]) - now.weekday());
        for (const auto week : {-7, 0, 7}) {
            const DateTime day(next + days(week));
            const Hours span{day + hours(row.OpenTime[slot]), day + hours(row.CloseTime[slot])};
            if (now < span.closes && span.opens < span.closes && (!best || isBetter(span, *best, now))) best = span;
        }
    }
    return best;
}

State stateAt(const CDailyDungeon& row, DateTime now, DateTime paidUntil) {
    const auto hours = hoursAt(row, now);
    if (hours && hours->opens <= now)
        return {State::open, hours->closes, share(hours->closes - now, hours->closes - hours->opens)};
    if (now < paidUntil) return {State::paid, paidUntil, share(paidUntil - now, std::chrono::minutes(row.InjurtTime))};
    return {State::closed, hours ? hours->opens : DateTime{}, 0};
}
}
