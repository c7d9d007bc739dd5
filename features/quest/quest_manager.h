#pragma once
#include <map>

#include "engine/log.h"
#include "engine/singleton.h"

enum class eQuestState { None, Progress, Complete, Reward };

class QuestManager : public CSingleton<QuestManager> {
public:
    struct Quest {
        int progress = 0;
        eQuestState state{};
    };
    std::map<std::uint32_t, Quest> accepted;
    void ClearAllQuest() { accepted.clear(), m_CanSendQuestClear = true; }
    void AddQuest(std::uint32_t id, int progress, eQuestState state) { accepted.try_emplace(id, progress, state); }

    bool m_QuestDirectReserved = false;  // the lobby is to tell of a finished quest
    void OpenQuestClearNaviPopup();
    void SetQuestTap() { notBuiltYet("the tabs of the quests"); }

    bool m_QuestRewardPopupOpen = false;
    bool m_CanSendQuestClear = true;  // no report of a finished quest is under way
    void PopupCancle() { m_QuestRewardPopupOpen = false; }
};
