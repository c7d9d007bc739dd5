#pragma once
#include <map>

#include "engine/singleton.h"
#include "protocol/types.h"

// The ancient temples, which open for some hours.
class CWeekDungeonMngr : public CSingleton<CWeekDungeonMngr> {
public:
    using DateTime = ServerNet::Protocol::Tcp::DateTime;

    std::map<int, DateTime> MemSerCloseTime;  // by map
    void SetCloseTime(int map, DateTime time) { MemSerCloseTime[map] = time; }
};
