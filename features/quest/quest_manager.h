#pragma once
#include <algorithm>
#include <map>

#include "engine/log.h"
#include "engine/singleton.h"

enum class eQuestState { None, Progress, Complete, Reward };

struct QuestState {
    int m_CurNumberCondition = 0;
    eQuestState state{};
    bool m_ClearQuest = false;   // its reward can be taken
    bool m_FirstAccept = false;  // the player has not seen it yet
};

class QuestManager : public CSingleton<QuestManager> {
public:
    std::map<std::uint32_t, QuestState> m_AcceptQuestState;
    void ClearAllQuest() { m_AcceptQuestState.clear(), m_CanSendQuestClear = true; }
    void AddQuest(std::uint32_t id, int progress, eQuestState state) {
        notBuiltYet("telling of new and finished quests");
        m_AcceptQuestState.try_emplace(id, progress, state, state == eQuestState::Complete);
    }

    bool IsExistClearQuest() const {
        return std::ranges::any_of(m_AcceptQuestState, [](auto& quest) { return quest.second.m_ClearQuest; });
    }

    bool m_QuestDirectReserved = false;  // the lobby is to tell of a finished quest
    void OpenQuestClearNaviPopup();
    void SetQuestTap() { notBuiltYet("the tabs of the quests"); }

    bool m_QuestRewardPopupOpen = false;
    bool m_CanSendQuestClear = true;  // no report of a finished quest is under way
    void PopupCancle() {
        m_QuestRewardPopupOpen = false;
        notBuiltYet("the popup of a quest's reward");
    }
};
