#include "battle/engine/report.h"

#include "battle/engine/battle_manager.h"
#include "data/string_manager.h"

int Report::deadCount(Common::eTeamType team) {
    return static_cast<int>(
        std::ranges::count_if(battle().MemCharData, [&](auto* one) { return one->team() == team && !one->alive(); }));
}

// The slack keeps an unhurt fighter at 100% despite rounding errors.
int Report::percentLeft(const Fighter& fighter) {
    constexpr float slack = 0.001f;
    return std::max(0, static_cast<int>(fighter.health() * 100 + slack));
}

int Report::clearTime() { return static_cast<int>(battle().MemSecond); }

std::string Report::clearTimeText(int minutes, int seconds) {
    auto unit = GetString(minutes);
    if (unit.ends_with(' ')) unit.pop_back();  // the text ends with a blank because other times are joined without one
    return fmt::format("{:02}{} {:02}{}", clearTime() / 60, unit, clearTime() % 60, GetString(seconds));
}

std::string Report::briefTimeText(int minutes, int seconds) {
    return clearTime() < 60 ? fmt::format("{:02}{}", clearTime(), GetString(seconds)) : clearTimeText(minutes, seconds);
}
