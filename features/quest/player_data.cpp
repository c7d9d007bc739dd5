// Updates quests, achievements and gifts from the player's data and on a new day.
#include "app/news.h"
#include "engine/log.h"
#include "features/quest/achievement_mgr.h"
#include "features/quest/asscess_time_manager.h"
#include "features/quest/event_manager.h"
#include "features/quest/quest_manager.h"
#include "features/quest/star_data_manager.h"

namespace {
void load(const C2G_USER_DATA_ACK& data) {
    achievements().Setting(data.AchievementList);
    stars().ServerDataSetting(data.StarData, data.StarConditionList, data.StarInitTime);
    events().SetServerDataSelect(data.Tr_KeyReward);
    CAsscessTimeManager::GetInst().SetAcessTime(data.UserData.accesssec);
    CAsscessTimeManager::GetInst().SetGetReward(data.TR_AccessTime.process_count);
    quests().ClearAllQuest();
    Log::note("Quest All Clear ! The quests are loaded again.");
    for (auto& quest : data.QuestList)
        quests().AddQuest(quest.quest_id, quest.progress_count, static_cast<eQuestState>(quest.progress_state));
}

void beginDay(const C2G_DAILY_CLEAR_INFO_ACK& ack) {
    Log::note("Quest C2G_DAILY_CLEAR_INFO_ACK ! A new day begins.");
    achievements().ResetDailyAchievement(ack.AchievementList);
    events().SetKeyRewardInit();
    events().EventDunInit();
    CAsscessTimeManager::GetInst().Reset();
}

const Listener loaded{News::playerLoaded, load};
// Turn 1, so that the quest window is refreshed after all data has been loaded.
const Listener shown{News::playerLoaded, [](const C2G_USER_DATA_ACK&) { QuestManager::SetQuestRefresh(); }, 1};
const Listener day{News::dayBegan, beginDay};
}
