#pragma once
#include <map>

#include "app/news.h"
#include "data/quest_kinds.h"
#include "engine/singleton.h"
#include "protocol/records.h"

struct QuestState {
    int m_CurNumberCondition = 0;
    bool m_ClearQuest = false;  // the quest is finished, and its reward can be taken

    // True: the first talk, the last talk, or the lobby's notice is still to be shown
    bool m_FirstAccept = false, m_FirstClear = false, m_FirstQuestNavi = false;

    void SetClear() { m_ClearQuest = m_FirstClear = m_FirstQuestNavi = true; }
};

// The quests that the player has accepted. The server counts their progress; the device remembers what was shown.
class QuestManager : public CSingleton<QuestManager> {
public:
    std::map<std::uint32_t, QuestData> m_AcceptQuest;  // of all kinds, by id
    std::map<std::uint32_t, QuestState> m_AcceptQuestState;

    void ClearAllQuest();
    bool AddQuest(std::uint32_t id, int progress, eQuestState state);  // false: unknown, or accepted already
    void QuestUpdate(const C2G_QUEST_UPDATE_ACK& update);

    std::vector<std::uint32_t> GetAcceptQuestList(eQuestType kind) const;  // lowest weight first
    bool GetQuestIsClear(std::uint32_t id) const;
    bool IsExistClearQuest() const;
    int GetQuestWeight(std::uint32_t id) const;  // place in lists: lower weights come first
    static bool ThisQuestHasSpecialQuest(std::uint32_t id);

    static inline constinit Topic<> RefreshQuestInfo;
    static void SetQuestRefresh() { RefreshQuestInfo.announce(); }

    // Talks
    static std::vector<QuestTalkDirect> QuestTalkQueue(std::uint32_t firstLine);
    void QuestSlotPush(std::uint32_t id);  // called when a quest is shown: plays its talk if that is new to the player

    // The lobby's notice
    bool m_QuestDirectReserved = false;        // the notice is due
    std::uint32_t m_NoticeDirectQuestID = 20;  // the quest that the notice leads to
    bool IsNeedToOpenNaviPopup() const;
    void OpenQuestClearNaviPopup();
    void NaviDirectClear();  // the notice has been shown

    // The quest that the player was last led to, and its tab
    std::uint32_t m_PushQuestId = 0;
    eQuestType m_QuestTabState{};
    void SetQuestTap();

    // Taking the reward
    bool m_CanSendQuestClear = true;  // no request for a reward is pending
    bool m_QuestRewardPopupOpen = false;
    void QuestCompleteReq(std::uint32_t id);
    void QuestClear(const C2G_QUEST_COMPLETE_ACK& ack);
    void PopupCancle();  // closes the reward's popup
    void watchPopup();   // every frame, since the popup can be closed from elsewhere

private:
    bool JustCheckNavi();
    void remove(std::uint32_t id);

    void QuestClearPopup(const QuestData& quest);
    void GoInventory();
    void GoMailBox();
    void applyReserved();

    // While the reward's popup is open
    std::string rewardText;
    std::vector<SQuest> m_ReserveCompleteAck;  // the next quests, to be added afterwards
    std::vector<C2G_QUEST_UPDATE_ACK> m_ReserveUpdateAck;
    bool talkAwaitsInventory = false;  // play the next quest's talk once the inventory is open
};
inline QuestManager& quests() { return QuestManager::GetInst(); }
