#pragma once
#include "engine/singleton.h"
#include "protocol/types.h"

class CMatchData : public CSingleton<CMatchData> {
public:
    using DateTime = ServerNet::Protocol::Tcp::DateTime;

    DateTime MemEndSiegeTime;          // of this week's siege
    std::int8_t MemCheckWeek = 0;      // which of the two kinds of week it is
    std::int64_t DefensePlayerPK = 0;  // whose town is attacked
    bool SerchUserDataChack = false;   // an opponent is being looked for
    bool ChackRecord = false;          // there are new reports of battles

    bool ChackBattle() const { return false; }  // a quest never finds a siege waiting
};
