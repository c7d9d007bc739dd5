#include "app/news.h"
#include "net/server_manager.h"
#include "ui/to_build.h"

void ServerManager::SendGetAchievementResult(std::int64_t) { sayNotBuiltYet("rewards"); }
void ServerManager::SendReturnUserReward(int) { sayNotBuiltYet("rewards"); }
void ServerManager::SendNewUserReward(int) { sayNotBuiltYet("rewards"); }
void ServerManager::SendTRKeyReward(int) { sayNotBuiltYet("rewards"); }
void ServerManager::SendAccessTimeReward(int) { sayNotBuiltYet("rewards"); }

void ServerManager::SendQuestComplete(int quest) {
    if (showWait(PACKET::C2G_QUEST_COMPLETE_REQ))
        Send(C2G_QUEST_COMPLETE_REQ{.CompleteID = static_cast<std::int16_t>(quest)});
    else
        News::requestGivenUp.tell(PACKET::C2G_QUEST_COMPLETE_REQ);
}
