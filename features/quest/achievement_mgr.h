#pragma once
#include "engine/singleton.h"
#include "protocol/records.h"

class AchievementMgr : public CSingleton<AchievementMgr> {
public:
    std::vector<SAchievement> achievements;
    void Setting(const std::vector<SAchievement>& list) { achievements = list; }
};
