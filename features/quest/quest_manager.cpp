#include "features/quest/quest_manager.h"

#include "app/news.h"
#include "protocol/packet.h"
#include "ui/window_manager.h"

void QuestManager::OpenQuestClearNaviPopup() {
    m_QuestDirectReserved = false;
    INGUIWinMgr::GetInst().OpenWindow("CNGUIQuestNotice");
}

static void mayAskAgain(PACKET request) {
    if (request == PACKET::C2G_QUEST_COMPLETE_REQ) QuestManager::GetInst().m_CanSendQuestClear = true;
}
static const Listener unanswered{News::requestGivenUp, mayAskAgain};
