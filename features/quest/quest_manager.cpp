#include "features/quest/quest_manager.h"

#include "ui/window_manager.h"

void QuestManager::OpenQuestClearNaviPopup() {
    m_QuestDirectReserved = false;
    INGUIWinMgr::GetInst().OpenWindow("CNGUIQuestNotice");
}
