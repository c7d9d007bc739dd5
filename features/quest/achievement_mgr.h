#pragma once
#include "engine/singleton.h"
#include "protocol/records.h"

class AchievementMgr : public CSingleton<AchievementMgr> {
public:
    std::vector<SAchievement> achievements;
    bool MemNewState = false;  // one is complete, and its reward not taken
    void Setting(const std::vector<SAchievement>& list);
    void ResetDailyAchievement(const std::vector<SAchievement>& list);  // of those that are known
};
