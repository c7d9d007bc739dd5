#include "features/special/week_dungeon_mngr.h"

#include "app/time_manager.h"
#include "data/tables.h"

namespace {
DateTime serverTime() { return CTimeManager::GetInst().GetNowTime(); }
}

void CWeekDungeonMngr::UpdateTime() {
    using namespace std::chrono;
    MemOpenTime.clear();
    MemCloseTime.clear();
    for (int dungeon = 0; dungeon < count; ++dungeon) {
        const auto levels = tables().MemDailyDungeon.group(dungeon + 1);
        if (MemSelectLv[dungeon] >= levels.size()) continue;
        const auto& row = *levels[MemSelectLv[dungeon]];
        for (std::size_t slot = 0; slot < row.slots; ++slot) {
            if (row.eDay[slot] < 1 || row.eDay[slot] > 7) continue;
            const DateTime day(serverTime().day() + (weekday(row.eDay[slot]) - serverTime().weekday()));
            SetOpenTime(dungeon, day + hours(row.OpenTime[slot]), day + hours(row.CloseTime[slot]));
        }
    }
}

// Hours that run now win, then the earliest to come.
void CWeekDungeonMngr::SetOpenTime(int dungeon, DateTime open, DateTime close) {
    const auto known = MemOpenTime.find(dungeon);
    if (open <= serverTime() ? serverTime() < close : known == MemOpenTime.end() || open < known->second) {
        MemOpenTime[dungeon] = open;
        MemCloseTime[dungeon] = close;
    }
}

int CWeekDungeonMngr::CheckOpenWeek(int dungeon) const {
    if (!MemCloseTime.contains(dungeon)) return 0;
    if (MemOpenTime.at(dungeon) <= serverTime()) return MemCloseTime.at(dungeon) > serverTime() ? 1 : 0;
    return MemSerCloseTime.contains(dungeon) && MemSerCloseTime.at(dungeon) > serverTime() ? 2 : 0;
}
