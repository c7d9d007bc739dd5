#include "features/quest/achievement_mgr.h"

#include "data/tables.h"

void AchievementMgr::Setting(const std::vector<SAchievement>& list) {
    achievements = list;
    MemNewState = std::ranges::any_of(list, [](auto& told) {
        const auto* row = COtherXMLParser::GetInst().MemAchievementData.find(told.achievement_code);
        return row && told.achievement_state != 2 && told.now_count >= row->MemMaxValue;
    });
}

void AchievementMgr::ResetDailyAchievement(const std::vector<SAchievement>& list) {
    auto all = achievements;
    for (auto& told : list)
        if (const auto known = std::ranges::find(all, told.achievement_pk, &SAchievement::achievement_pk);
            known != all.end())
            known->now_count = told.now_count, known->achievement_state = told.achievement_state;
    Setting(all);
}
