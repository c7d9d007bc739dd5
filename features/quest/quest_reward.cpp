// Takes the reward of a finished quest, shows it in a popup, and then adds the next quests.
#include "app/frame_manager.h"
#include "data/tables.h"
#include "data/text_marks.h"
#include "features/quest/quest_manager.h"
#include "features/quest/requests.h"
#include "features/social/mail_box_win.h"
#include "net/server_manager.h"
#include "player/item_inventory_data_mgr.h"
#include "player/player_manager.h"
#include "ui/navi_popup_manager.h"
#include "ui/popup_manager.h"
#include "ui/reward.h"
#include "ui/window_manager.h"

using enum Common::ePopupBtnType;

namespace {
std::string textOf(const QuestReward& reward) {
    constexpr int hasArrived = 719;
    const auto amount = grouped(reward.m_Valume);
    switch (static_cast<eQuestRewardType>(reward.m_Type)) {
        using enum eQuestRewardType;
        case Gold: return amount + GetString(700);
        case Honor: return withUnit(reward.m_Valume, GetString(701));
        case Carat: return amount + GetString(702);
        case Exp: return amount + GetString(703);
        case Key: return GetString(728) + amount + GetString(729);
        case Item1:
        case Item2: return Reward::item(reward.m_RewardID).name + " x" + amount + "[FEDBA5]" + GetString(hasArrived);
        case MailReward: return Reward::mail(reward.m_RewardID).name + "[FEDBA5]" + GetString(hasArrived);
        default: return "";
    }
}

const Listener unanswered{News::requestGivenUp, [](PACKET request) {
                              if (request == PACKET::C2G_QUEST_COMPLETE_REQ) quests().m_CanSendQuestClear = true;
                          }};
const Listener backKey{News::backKeyPressed, [] {
                           if (quests().m_QuestRewardPopupOpen) quests().PopupCancle();
                       }};
const Listener watching{News::frameRan, [] { quests().watchPopup(); }};
}

void QuestManager::QuestCompleteReq(std::uint32_t id) {
    const auto quest = m_AcceptQuest.find(id);
    if (!m_CanSendQuestClear || quest == m_AcceptQuest.end()) return;
    if (std::ranges::any_of(quest->second.m_Complete.m_Reward, usesInventorySlot) &&
        std::cmp_greater_equal(ownItems().MemItemDataList.size(), ownItems().ItemInvenCount))
        return navi().PopupOpen(Common::eNaviPopUpType::itemfull);
    m_CanSendQuestClear = false;
    SendQuestComplete(static_cast<int>(id));
}

void QuestManager::QuestClear(const C2G_QUEST_COMPLETE_ACK& ack) {
    const auto id = static_cast<std::uint32_t>(ack.CompleteQuestData.quest_id);
    if (const auto quest = m_AcceptQuest.find(id); quest != m_AcceptQuest.end()) {
        const auto kind = tables().GetQuestDataType(id);
        if (kind != eQuestType::DailyQuest) m_ReserveCompleteAck = ack.NextQuestDataList;
        QuestClearPopup(quest->second);
        remove(id);
        if (const auto* group = tables().MemSpecialQuestGroup.find(id); group && kind == eQuestType::StoryQuest) {
            for (const auto special : GetAcceptQuestList(eQuestType::SpecialQuest)) remove(special);
            for (const auto special : group->S_QuestID) AddQuest(special, 0, eQuestState::InProgress);
        }
    }

    auto& player = CPlayerManager::GetInst();
    player.PlayerFreeCash(ack.ChangeCash);
    player.PlayerGold(ack.ChangeGold);
    player.PlayerHonor(ack.ChangeHonor);
    player.MemPlayerData.Level = ack.UserLevel;
    player.MemPlayerData.Exp = ack.UserExp;
    ownItems().AddItemList(ack.Reward_ItemDataList, true);
    ownItems().AddMaterialItemList(ack.Reward_MaterialItemDataList);
}

// The popup has room for one more button, to the inventory or to the mailbox. So its list ends with the first reward
// that needs this button.
void QuestManager::QuestClearPopup(const QuestData& quest) {
    const OnClick ok = [] { GetInst().PopupCancle(); };
    CPopupData popup{.MemOpenType = Common::ePopupOpenType::OpenQuestFlare,
                     .MemBtnType = Type_Ok,
                     .MemTitle = GetString(706),
                     .MemOktext = GetString(707),
                     .MemOkdelegate = ok,
                     .MemCancledelegate = ok,
                     .MemClosedelegate = ok};
    for (auto& reward : quest.m_Complete.m_Reward) {
        if (const auto text = textOf(reward); !text.empty()) {
            popup.MemBody += "[FF7D42]" + text;
            popup.rewards.push_back({reward.m_IconNumber, "", reward.m_Valume});
        }
        if (usesInventorySlot(reward)) {
            popup.MemBtnType = Type_OKGoInvenItem;
            popup.MemCancledelegate = [] { GetInst().GoInventory(); };
        } else if (static_cast<eQuestRewardType>(reward.m_Type) == eQuestRewardType::MailReward) {
            popup.MemBtnType = Type_OKGoMail;
            popup.MemCancledelegate = [] { GetInst().GoMailBox(); };
        }
        if (popup.MemBtnType != Type_Ok) break;
    }
    rewardText = popup.MemBody;
    m_QuestRewardPopupOpen = true;
    CPopupManager::GetInst().ClosePopup();
    CPopupManager::GetInst().OpenPopup(std::move(popup));
}

void QuestManager::PopupCancle() {
    CPopupManager::GetInst().ClosePopup();
    applyReserved();
}

// Adds the next quests if the reward's popup is gone. Another popup may have kept it from opening or replaced it, or a
// scene change or the back key may have closed it. Also plays the talk that waits for the inventory.
void QuestManager::watchPopup() {
    if (talkAwaitsInventory && windows().isOpen("CGUIInventoryWin")) {
        talkAwaitsInventory = false;
        if (const auto story = GetAcceptQuestList(eQuestType::StoryQuest); !story.empty()) QuestSlotPush(story.front());
    }
    if (!m_QuestRewardPopupOpen) return;
    const auto* popup = CPopupManager::GetInst().popup();
    if (!popup || popup->MemBody != rewardText) applyReserved();
}

void QuestManager::applyReserved() {
    m_QuestRewardPopupOpen = false;
    for (auto& next : std::exchange(m_ReserveCompleteAck, {}))
        AddQuest(next.quest_id, next.progress_count, static_cast<eQuestState>(next.progress_state));
    if (m_ReserveUpdateAck.empty()) SetQuestRefresh();
    for (auto& update : std::exchange(m_ReserveUpdateAck, {})) QuestUpdate(update);
}

// In a battle this changes the scene, which would cut off the next quest's talk. So the talk waits for the inventory.
void QuestManager::GoInventory() {
    CPopupManager::GetInst().ClosePopup();
    navi().NaviState(Common::eNaviPosType::eInventory_Window_EquipTap, 0);
    talkAwaitsInventory = true;
    applyReserved();
}

// Doesn't close a battle's result window, whose buttons are the only way out of that scene.
void QuestManager::GoMailBox() {
    PopupCancle();
    if (frames().GetNowSceneID() != Common::eSceneID::Frame_Battle) windows().ALLCloseWindow();
    CNGUIMailBoxWin::open(CNGUIMailBoxWin::eGacha);
}
