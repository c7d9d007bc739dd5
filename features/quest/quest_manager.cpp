#include "features/quest/quest_manager.h"

#include "app/frame_manager.h"
#include "data/tables.h"
#include "engine/log.h"
#include "engine/prefs.h"
#include "features/quest/quest_direct.h"
#include "player/player_manager.h"
#include "ui/window_manager.h"

namespace {
// Stored on the device for each quest: whether the player has seen its first talk, its last talk or its notice.
struct SeenFlag {
    static constexpr int shown = 444;
    const char* name;

    std::string key(std::uint32_t quest) const {
        return fmt::format("{}{}{}{}", player().userpk, player().Nick, name, quest);
    }
    bool has(std::uint32_t quest) const { return Prefs::get(key(quest), 0) == shown; }
    void set(std::uint32_t quest) const { Prefs::set(key(quest), shown); }
};
constexpr SeenFlag firstTalkSeen{"QuestFirstAccept"}, lastTalkSeen{"QuestFirstClear"}, noticeSeen{"FirstQuestNavi"};
}

void QuestManager::ClearAllQuest() {
    m_AcceptQuest.clear();
    m_AcceptQuestState.clear();
    m_ReserveCompleteAck.clear();
    m_ReserveUpdateAck.clear();
    m_CanSendQuestClear = true;
    m_QuestDirectReserved = false;
}

bool QuestManager::AddQuest(std::uint32_t id, int progress, eQuestState state) {
    auto quest = questOfAnyKind(id);
    if (!quest.m_ID || m_AcceptQuest.contains(id)) return false;
    quest.m_AcceptDirect = QuestTalkQueue(quest.m_AcceptTextID);
    quest.m_CompleteDirect = QuestTalkQueue(quest.m_CompleteTextID);
    m_AcceptQuest[id] = std::move(quest);

    const bool story = tables().QuestDataExist(id), isCompleted = state == eQuestState::SatisfyCondition;
    m_AcceptQuestState[id] = {.m_CurNumberCondition = progress,
                              .m_ClearQuest = isCompleted,
                              .m_FirstAccept = story && !firstTalkSeen.has(id),
                              .m_FirstClear = isCompleted && !(story && lastTalkSeen.has(id)),
                              .m_FirstQuestNavi = isCompleted && !noticeSeen.has(id)};
    m_QuestDirectReserved = JustCheckNavi();
    return true;
}

void QuestManager::remove(std::uint32_t id) {
    m_AcceptQuest.erase(id);
    m_AcceptQuestState.erase(id);
    if (!IsNeedToOpenNaviPopup()) m_QuestDirectReserved = false;
}

void QuestManager::QuestUpdate(const C2G_QUEST_UPDATE_ACK& update) {
    if (m_QuestRewardPopupOpen) return m_ReserveUpdateAck.push_back(update);
    for (auto& quest : update.UpdateQuestDataList) {
        AddQuest(quest.quest_id, quest.progress_count, eQuestState::InProgress);
        const auto found = m_AcceptQuestState.find(quest.quest_id);
        if (found == m_AcceptQuestState.end()) continue;
        auto& state = found->second;
        const auto newState = static_cast<eQuestState>(quest.progress_state);
        const bool isCompleted = newState == eQuestState::SatisfyCondition;
        if (isCompleted || newState == eQuestState::InProgress) state.m_CurNumberCondition = quest.progress_count;
        if (isCompleted && !state.m_ClearQuest) state.SetClear();
    }
    SetQuestRefresh();
    m_QuestDirectReserved = JustCheckNavi();
}

std::vector<std::uint32_t> QuestManager::GetAcceptQuestList(eQuestType kind) const {
    std::vector<std::uint32_t> ids;
    for (auto& [id, quest] : m_AcceptQuest)
        if (tables().GetQuestDataType(id) == kind) ids.push_back(id);
    std::ranges::sort(ids, {}, [this](std::uint32_t id) { return std::pair(GetQuestWeight(id), id); });
    return ids;
}

bool QuestManager::GetQuestIsClear(std::uint32_t id) const {
    const auto found = m_AcceptQuestState.find(id);
    return found != m_AcceptQuestState.end() && found->second.m_ClearQuest;
}

bool QuestManager::IsExistClearQuest() const {
    return std::ranges::any_of(m_AcceptQuestState, [](auto& quest) { return quest.second.m_ClearQuest; });
}

int QuestManager::GetQuestWeight(std::uint32_t id) const {
    constexpr int daily = 5, unknown = 15;
    const auto found = m_AcceptQuest.find(id);
    if (found == m_AcceptQuest.end()) return unknown;
    return tables().GetQuestDataType(id) == eQuestType::DailyQuest ? daily : found->second.m_SortType;
}

bool QuestManager::ThisQuestHasSpecialQuest(std::uint32_t id) { return tables().MemSpecialQuestGroup.contains(id); }

// Talks

// Collects the lines of a talk. It ends where a line is missing or would repeat.
std::vector<QuestTalkDirect> QuestManager::QuestTalkQueue(std::uint32_t firstLine) {
    std::vector<QuestTalkDirect> lines;
    for (auto id = firstLine; id && std::ranges::find(lines, id, &QuestTalkDirect::m_ID) == lines.end();) {
        const auto* line = tables().MemQuestTalkDirect.find(id);
        if (!line) break;
        id = lines.emplace_back(*line).m_NextID;
    }
    return lines;
}

void QuestManager::QuestSlotPush(std::uint32_t id) {
    if (m_QuestRewardPopupOpen || frames().ChangingScene() || !m_AcceptQuest.contains(id)) return;
    const auto& quest = m_AcceptQuest[id];
    auto& state = m_AcceptQuestState[id];
    if (std::exchange(state.m_FirstAccept, false)) {
        firstTalkSeen.set(id);
        CNGUIQuestDirect::play(quest.m_AcceptDirect);
    } else if (std::exchange(state.m_FirstClear, false)) {
        lastTalkSeen.set(id);
        CNGUIQuestDirect::play(quest.m_CompleteDirect, true);
    }
}

// The lobby's notice

bool QuestManager::IsNeedToOpenNaviPopup() const {
    return std::ranges::any_of(m_AcceptQuestState, [](auto& quest) { return quest.second.m_FirstQuestNavi; });
}

bool QuestManager::JustCheckNavi() {
    for (auto& [id, state] : m_AcceptQuestState)
        if (state.m_FirstQuestNavi && GetQuestWeight(id) < GetQuestWeight(m_NoticeDirectQuestID))
            m_NoticeDirectQuestID = id;
    return IsNeedToOpenNaviPopup();
}

void QuestManager::OpenQuestClearNaviPopup() {
    m_QuestDirectReserved = false;
    if (!windows().find("CNGUIQuestNotice"))
        return Log::error("the notice about a finished quest isn't shown: the scene has no CNGUIQuestNotice");
    windows().OpenWindow("CNGUIQuestNotice");
}

void QuestManager::NaviDirectClear() {
    for (auto& [id, state] : m_AcceptQuestState)
        if (std::exchange(state.m_FirstQuestNavi, false)) noticeSeen.set(id);
    m_QuestDirectReserved = false;
}

void QuestManager::SetQuestTap() {
    m_PushQuestId = 0;
    for (auto& [id, state] : m_AcceptQuestState)
        if (state.m_ClearQuest && tables().GetQuestWeight(id) < tables().GetQuestWeight(m_PushQuestId))
            m_PushQuestId = id;
    m_QuestTabState = m_PushQuestId ? tables().GetQuestDataType(m_PushQuestId) : eQuestType::StoryQuest;
}
