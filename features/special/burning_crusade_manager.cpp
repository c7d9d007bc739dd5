#include "features/special/burning_crusade_manager.h"

#include <ranges>

#include "data/tables.h"
#include "engine/clock.h"

bool CBurningCrusadeManager::IsHellOpen() const {
    const std::chrono::weekday today(std::chrono::floor<std::chrono::days>(Clock::date()));
    return std::ranges::any_of(tables().MemBurningCrusadeList | std::views::take(today.iso_encoding()), [&](auto& day) {
        return std::cmp_less(data.dungeoncode, day.DunCode) || data.boxcode < day.BoxReward;
    });
}
