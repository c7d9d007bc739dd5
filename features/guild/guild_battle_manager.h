#pragma once
#include "app/time_manager.h"

class CGuildBattleManager : public CSingleton<CGuildBattleManager> {
public:
    DateTime MemResetBattleTime;  // the end of the server's day; not set: no guild battle is known
    DateTime BattleTime, BattleEndTime;
    float MemDelayTime = 0;
    int MemFightKeyCnt = 0, MemFightKeyMax = 0;
};
