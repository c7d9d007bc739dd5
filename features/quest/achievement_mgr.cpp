#include "features/quest/achievement_mgr.h"

#include "data/tables.h"

void AchievementMgr::Setting(const std::vector<SAchievement>& list) {
    achievements = list;
    MemNewState = std::ranges::any_of(list, [](auto& told) {
        const auto* row = COtherXMLParser::GetInst().MemAchievementData.find(told.achievement_code);
        return row && told.achievement_state != 2 && told.now_count >= row->MemMaxValue;
    });
}
