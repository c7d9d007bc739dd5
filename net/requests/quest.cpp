#include "app/news.h"
#include "net/server_manager.h"

void ServerManager::SendQuestComplete(int quest) {
    if (showWait(PACKET::C2G_QUEST_COMPLETE_REQ))
        Send(C2G_QUEST_COMPLETE_REQ{.CompleteID = static_cast<std::int16_t>(quest)});
    else
        News::requestGivenUp.tell(PACKET::C2G_QUEST_COMPLETE_REQ);
}
