#pragma once
#include <array>
#include <map>

#include "engine/singleton.h"
#include "protocol/types.h"

// The eight ancient temples, which open for some hours. Here they count from 0; the tables and the server count from 1.
class CWeekDungeonMngr : public CSingleton<CWeekDungeonMngr> {
public:
    using DateTime = ServerNet::Protocol::Tcp::DateTime;
    static constexpr int count = 8;

    std::map<int, DateTime> MemOpenTime, MemCloseTime;  // the hours that run, or the next
    std::map<int, DateTime> MemSerCloseTime;            // the end of an opening that was paid for
    void SetCloseTime(std::int64_t number, DateTime time) {
        if (number >= 1 && number <= count) MemSerCloseTime[static_cast<int>(number) - 1] = time;
    }
    void UpdateTime();
    int CheckOpenWeek(int dungeon) const;  // 0 closed, 1 open by its hours, 2 paid for

    // Of their windows
    int MemSelectIdx = 0;
    std::array<bool, count> MemOpenBar{};
    std::array<std::size_t, count> MemSelectLv{};

private:
    void SetOpenTime(int dungeon, DateTime open, DateTime close);
};
