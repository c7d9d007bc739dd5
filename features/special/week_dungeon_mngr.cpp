#include "features/special/week_dungeon_mngr.h"

#include <algorithm>
#include <ranges>

#include "app/time_manager.h"
#include "battle/dungeon_run.h"
#include "data/tables.h"
#include "data/text_marks.h"
#include "features/special/requests.h"
#include "net/notice.h"
#include "player/player_manager.h"
#include "ui/navi_popup_manager.h"
#include "ui/window_manager.h"

const CDailyDungeon& CWeekDungeonMngr::rowOf(int dungeon, int level) {
    static const CDailyDungeon unknown{};
    const auto levels = tables().MemDailyDungeon.group(dungeon + 1);
    return level >= 0 && level < std::ssize(levels) ? *levels[level] : unknown;
}

WeeklyHours::State CWeekDungeonMngr::stateOf(int dungeon) const {
    const auto paid = MemSerCloseTime.find(dungeon);
    return WeeklyHours::stateAt(rowOf(dungeon), serverNow(), paid == MemSerCloseTime.end() ? DateTime{} : paid->second);
}

bool CWeekDungeonMngr::anyOpen(int from, int to) const {
    return std::ranges::any_of(std::views::iota(from, to), [this](int dungeon) { return CheckOpenWeek(dungeon) != 0; });
}

void CWeekDungeonMngr::enterOrOpen(int dungeon, std::function<void()> paid) {
    MemSelectIdx = dungeon;
    const auto& row = rowOf(dungeon);
    if (CheckOpenWeek(dungeon)) {
        dungeonRun().SelectDungeon = static_cast<std::uint32_t>(row.MapID);
        return windows().OpenWindow("CGUIBattleReadyWin");
    }
    question(854, filled(GetString(2995), "<m>", row.InjurtTime), 836, [=, paid = std::move(paid)] {
        if (weekly().CheckOpenWeek(dungeon)) return weekly().enterOrOpen(dungeon);  // it has opened in the meantime
        if (player().DG_Ticket < row.OpenCost) return navi().PopupOpen(Common::eNaviPopUpType::WeekTicket);
        SendWeekDunOpenEnter(dungeon + 1);
        if (paid) paid();
    });
}

bool CDailyDungeonOpenSort::operator()(int x, int y) const {
    const auto rank = [](int dungeon) {
        const auto state = weekly().stateOf(dungeon);
        return state.status ? std::pair(0, std::int64_t{dungeon}) : std::pair(1, state.until.ticks);
    };
    return rank(x) < rank(y);
}
