#include "features/quest/event_manager.h"
#include "features/quest/quest_manager.h"
#include "features/quest/star_data_manager.h"
#include "net/answer.h"
#include "player/player_manager.h"

namespace {
void allowNextRequest() { quests().m_CanSendQuestClear = true; }

const Answer<C2G_QUEST_COMPLETE_ACK> completed{
    [](const auto& ack) { quests().QuestClear(ack), allowNextRequest(); },
    [](const auto& ack) { server().ErrorPopup(ack.Result), allowNextRequest(); }, allowNextRequest};

const Answer<C2G_QUEST_UPDATE_ACK> progressed{[](const auto& ack) { quests().QuestUpdate(ack); }};

// The server sends this with the player's data, and the title screen waits for both. If the check is refused, the title
// screen goes on, and the player's day of attendance stays as it was.
const Answer<C2G_ATTENDANCE_CHECK_ACK> attendance{
    [](const auto& ack) { CPlayerManager::GetInst().SetAttendanceData(ack); },
    [](const auto& ack) {
        server().ErrorPopup(ack.Result);
        CPlayerManager::GetInst().MemSetAttendanceData = true;
    }};

const Answer<C2G_STAR_REWARD_ACK> starReward{[](const auto& ack) { stars().ReciveSetting(ack); }};

const Answer<C2G_PROCESS_EVENT_ACK> eventsRun{[](const auto& ack) { events().SettingServerData(ack); }};
}
