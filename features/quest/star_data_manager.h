#pragma once
#include "app/time_manager.h"
#include "data/dungeon_tables.h"
#include "engine/log.h"
#include "protocol/records.h"

// A goal for a star. State 2: its reward was taken.
struct CServerStarData {
    std::int32_t MemType = 0, MemCode = 0, MemState = 0;
};

// The daily and weekly goals for stars.
class CStarDataManager : public CSingleton<CStarDataManager> {
public:
    SStar stars;
    std::map<std::int32_t, CServerStarData> goals;  // by code
    DateTime resetTime;
    void ServerDataSetting(const SStar& count, const std::vector<SStarCondition>& list, DateTime reset) {
        stars = count;
        goals.clear();
        for (auto& goal : list) goals[goal.code] = {goal.type, goal.code, goal.state};
        resetTime = reset;
    }
    void Update() { notBuiltYet("the weekly reset of stars"); }

    int GetStarCnt(Common::eStarType type) const;
    void SetSatrCnt(Common::eStarType type, int count);
    std::uint32_t GetNowID(Common::eStarType type) const;  // the goal that the player works on, or the last
    int GetStarDataState(std::uint32_t code) const;        // -1: the server has not told of it
    bool rewardIsDue(Common::eStarType type) const;        // that goal is reached, and its reward not taken
};
