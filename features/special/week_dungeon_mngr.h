#pragma once
#include <array>
#include <functional>
#include <map>

#include "data/weekly_hours.h"
#include "engine/singleton.h"

// The eight weekly dungeons, which open for some hours. Here they count from 0; the tables and the server count from 1.
class CWeekDungeonMngr : public CSingleton<CWeekDungeonMngr> {
public:
    using DateTime = ServerNet::Protocol::Tcp::DateTime;
    static constexpr int count = 8, ofGroup = 4;  // four to grow by, then four to evolve by

    std::map<int, DateTime> MemSerCloseTime;  // the end of an opening that was paid for
    void SetCloseTime(std::int64_t number, DateTime time) {
        if (number >= 1 && number <= count) MemSerCloseTime[static_cast<int>(number) - 1] = time;
    }

    // The one that the windows are about, and the level that each is played at: 0 to 2
    int MemSelectIdx = 0;
    std::array<int, count> MemSelectLv{};

    const CDailyDungeon& rowOf(int dungeon) const { return rowOf(dungeon, MemSelectLv[dungeon]); }
    static const CDailyDungeon& rowOf(int dungeon, int level);
    WeeklyHours::State stateOf(int dungeon) const;                        // now
    int CheckOpenWeek(int dungeon) const { return stateOf(dungeon).is; }  // 0 closed, 1 open by its hours, 2 paid for
    bool anyOpen(int from = 0, int to = count) const;

    // Selects it, and leads to the battle's preparation; or offers to open it, and tells once the tickets are sent.
    void enterOrOpen(int dungeon, std::function<void()> paid = {});
};
inline CWeekDungeonMngr& weekly() { return CWeekDungeonMngr::GetInst(); }

// Lists what is open first, then what opens next.
struct CDailyDungeonOpenSort {
    bool operator()(int x, int y) const;
};
