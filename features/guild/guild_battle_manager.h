#pragma once
#include "app/time_manager.h"
#include "battle/opponent.h"

// The defence that the player is about to fight.
struct CGuildBattleDefenceInfo {
    std::vector<CServerMatchSoldierData> Soldier;
    int board_type = 0, board_Level = -1;
};

class CGuildBattleManager : public CSingleton<CGuildBattleManager> {
public:
    DateTime MemResetBattleTime;  // the end of the server's day; not set: no guild battle is known
    DateTime BattleTime, BattleEndTime;
    DateTime MemEndBattleTime;  // the last one whose end was told
    float MemDelayTime = 0;
    int MemMapIdx = 0;  // where the next one is fought
    int MemFightKeyCnt = 0, MemFightKeyMax = 0;
    CGuildBattleDefenceInfo MemDefenceInfo;
};
