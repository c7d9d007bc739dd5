#include "battle/engine/report.h"

#include "battle/dungeon_run.h"
#include "battle/engine/battle_manager.h"
#include "data/string_manager.h"
#include "features/dungeon/requests.h"
#include "features/special/requests.h"
#include "net/server_manager.h"

using Common::eMapType;

int Report::dead(Common::eTeamType team) {
    return static_cast<int>(
        std::ranges::count_if(battle().MemCharData, [&](auto* one) { return one->team() == team && !one->alive(); }));
}

int Report::clearTime() { return static_cast<int>(battle().MemSecond); }

std::string Report::clearTimeText(int minutes, int seconds) {
    return fmt::format("{:02}{} {:02}{}", clearTime() / 60, GetString(minutes), clearTime() % 60, GetString(seconds));
}

void Report::defeat() {
    const auto stage = static_cast<int>(dungeonRun().SelectDungeon);
    std::vector<std::int64_t> allies;
    for (auto* one : battle().MemCharData)
        if (one->team() == Common::Ally) allies.push_back(one->MemPkID);
    if (battle().is(eMapType::Tower)) return SendClearDestinyTower(0, allies, clearTime());
    if (battle().is(eMapType::Dailly)) return SendClearWeekDun(stage, 2, {}, clearTime());
    DungeonClearReward(stage, 0, clearTime(), 0, allies, false);
}
