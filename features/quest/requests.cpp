#include "features/quest/requests.h"

#include "app/news.h"
#include "net/server_manager.h"
#include "protocol/records.h"

void SendGetAchievementResult(std::int64_t achievement) {
    server().Ask(C2G_ACHIEVEMENT_REWARD_REQ{.Achievement_PK = achievement});
}
void SendQuestComplete(int quest) {
    if (!server().Ask(C2G_QUEST_COMPLETE_REQ{.CompleteID = static_cast<std::int16_t>(quest)}))
        News::requestGivenUp.announce(PACKET::C2G_QUEST_COMPLETE_REQ);
}
void SendAccessTimeReward(int index) {
    server().Ask(C2G_TR_ACCESSTIME_REWARD_REQ{.Process_Index = static_cast<std::uint8_t>(index)});
}
void SendTRKeyReward(int index) {
    server().Ask(C2G_TR_KEYREWARD_REWARD_REQ{.Process_Index = static_cast<std::int8_t>(index)});
}
void SendNewUserReward(int index) {
    server().Ask(C2G_NEWUSER_REWARD_REQ{.Reward_Num = static_cast<std::uint8_t>(index), .Check = 1});
}
void SendReturnUserReward(int index) {
    server().Ask(C2G_COMEBACKUSER_REWARD_REQ{.Reward_Num = static_cast<std::uint8_t>(index), .Check = 1});
}
