#pragma once
#include <array>
#include <functional>
#include <map>

#include "data/weekly_hours.h"
#include "engine/singleton.h"

// The eight weekly dungeons, which open at fixed times of the week. They are numbered from 0 here, but from 1 in the
// tables and on the server.
class CWeekDungeonMngr : public CSingleton<CWeekDungeonMngr> {
public:
    using DateTime = ServerNet::Protocol::Tcp::DateTime;
    static constexpr int count = 8, groupSize = 4;  // the first four are for growth, the others for evolution

    std::map<int, DateTime> MemSerCloseTime;  // when the dungeons that the player has paid to open close again
    void SetCloseTime(std::int64_t number, DateTime time) {  // number: the server's, from 1
        if (number >= 1 && number <= count) MemSerCloseTime[static_cast<int>(number) - 1] = time;
    }

    // The dungeon that the windows show, and the chosen level of each dungeon, 0 to 2
    int MemSelectIdx = 0;
    std::array<int, count> MemSelectLv{};

    const CDailyDungeon& rowOf(int dungeon) const { return rowOf(dungeon, MemSelectLv[dungeon]); }
    static const CDailyDungeon& rowOf(int dungeon, int level);
    WeeklyHours::State stateOf(int dungeon) const;  // now
    // 0: closed; 1: open by its hours; 2: paid for
    int CheckOpenWeek(int dungeon) const { return stateOf(dungeon).status; }
    bool anyOpen(int from = 0, int to = count) const;

    // Selects the dungeon. If it is open, the formation window follows. Otherwise the player is asked whether to open
    // it for tickets; `paid` is called when that request has been sent.
    void enterOrOpen(int dungeon, std::function<void()> paid = {});
};
inline CWeekDungeonMngr& weekly() { return CWeekDungeonMngr::GetInst(); }

// Sorts open dungeons first, then by the time at which they open.
struct CDailyDungeonOpenSort {
    bool operator()(int x, int y) const;
};
