#include "data/quest_kinds.h"

#include "data/tables.h"

QuestData questOfAnyKind(std::uint32_t id) {
    QuestData quest = tables().GetQuestData(id);
    const auto kind = tables().GetQuestDataType(id);
    if (kind == eQuestType::DailyQuest) {
        static_cast<QuestBase&>(quest) = tables().GetDailyQuestData(id);
    } else if (kind == eQuestType::SpecialQuest) {
        const auto special = tables().GetSpecialQuestData(id);
        static_cast<QuestBase&>(quest) = special;
        quest.m_NextQuestID[0] = special.m_NextQuestID[0];
        quest.m_SortType = special.m_SortType;
        quest.m_DungoenID = special.m_DungoenID;
    }
    if (const auto* completion = tables().MemQuestCompleteData.find(quest.m_CompleteID)) quest.m_Complete = *completion;
    return quest;
}

bool usesInventorySlot(const QuestReward& reward) {
    const auto type = static_cast<eQuestRewardType>(reward.m_Type);
    if (type != eQuestRewardType::Item1 && type != eQuestRewardType::Item2) return false;
    const auto* item = tables().GetItemData(reward.m_RewardID);
    return item && (item->IsEquip() || item->IsSkillBook());
}
