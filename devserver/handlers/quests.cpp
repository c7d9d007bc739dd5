#include "data/quest_kinds.h"
#include "devserver/handler.h"
#include "devserver/rules.h"
#include "devserver/saved.h"

namespace Server {
namespace {
using enum eQuestConditionType;

bool is(const SQuest& quest, eQuestState state) { return quest.progress_state == static_cast<std::int8_t>(state); }
bool is(const SQuest& quest, eQuestType kind) { return tables().GetQuestDataType(quest.quest_id) == kind; }
QuestCompleteData goalOf(const SQuest& quest) { return questOfAnyKind(quest.quest_id).m_Complete; }

void setProgress(SQuest& quest, int count) {
    const int needed = goalOf(quest).m_NumberCondition;
    quest.progress_count = std::min(count, needed);
    quest.progress_state =
        static_cast<std::int8_t>(count >= needed ? eQuestState::SatisfyCondition : eQuestState::InProgress);
}

// Returns whether a quest can make progress. Daily and special quests can do so only if the player's preset includes a
// daily quest: the game has no screen in which they can be handed in, so a completed one would mark the lobby's button
// for ever.
bool canProgress(const User& user, const SQuest& quest) {
    const auto isDaily = [](const SQuest& one) { return is(one, eQuestType::DailyQuest); };
    return is(quest, eQuestState::InProgress) &&
           (is(quest, eQuestType::StoryQuest) || std::ranges::any_of(user.data.QuestList, isDaily));
}

eQuestConditionType conditionOf(Deed deed) {
    switch (deed) {
        case Deed::stageWon: return StageClear;
        case Deed::arenaBattle: return ArenaChallenge;
        case Deed::towerTry: return DestinyTowerChallenge;
        case Deed::siege: return WarfareChallenge;
        case Deed::training: return TryStrengthenUnit;
        case Deed::monsters: return MonsterKill;
        default: return None;
    }
}

const Counted countDeeds{[](World&, User& user, Deed deed, int times, std::int32_t target) {
    const auto condition = conditionOf(deed);
    for (auto& quest : user.data.QuestList) {
        const auto goal = goalOf(quest);
        if (condition != None && goal.m_ConditionType == condition && canProgress(user, quest) &&
            (!goal.m_ConditionID || std::cmp_equal(goal.m_ConditionID, target)))
            setProgress(quest, quest.progress_count + times);
    }
}};

// Sends the quests that have changed. New ones are part of the response that brings them.
const Changed sendQuestUpdates{[](World& world, const User& before, User& user) {
    C2G_QUEST_UPDATE_ACK update;
    for (auto& quest : user.data.QuestList) {
        if (goalOf(quest).m_ConditionType == UserLevel && canProgress(user, quest))
            setProgress(quest, user.own().level);
        const auto* was = find(before.data.QuestList, &SQuest::quest_id, quest.quest_id);
        if (was && !is(quest, eQuestState::RewardComplete) &&
            (was->progress_count != quest.progress_count || was->progress_state != quest.progress_state))
            update.UpdateQuestDataList.push_back(quest);
    }
    if (!update.UpdateQuestDataList.empty()) world.send(user, update);
}};

// A daily quest that was handed in is hidden until the next day.
const FillIn hideRewardedQuests{[](const World&, const User&, C2G_USER_DATA_ACK& data) {
    std::erase_if(data.QuestList, [](auto& quest) { return is(quest, eQuestState::RewardComplete); });
}};
const NewDay resetDailyQuests{[](World&, User& user, Day) {
    for (auto& quest : user.data.QuestList)
        if (is(quest, eQuestState::RewardComplete)) setProgress(quest, 0);
}};

// Returns how much of a new story quest the user has already done, so that nobody must do it again.
int progressSoFar(const User& user, const QuestCompleteData& goal) {
    const auto& data = user.data;
    if (goal.m_ConditionType == UserLevel) return user.own().level;
    if (goal.m_ConditionType == TryStrengthenUnit)
        return std::ranges::any_of(data.SoldierDataList, [](auto& soldier) { return soldier.enchantexp > 0; });
    if (goal.m_ConditionType == DestinyTowerChallenge) return !data.DestinyTowerList.empty();
    const auto* won = find(data.DungeonDataList, &SClearDungoenData::mapid, static_cast<int>(goal.m_ConditionID));
    return goal.m_ConditionType == StageClear && won ? won->clearcount : 0;
}

// Adds these quests, and returns those that the user didn't have yet.
std::vector<SQuest> addQuests(User& user, std::span<const std::uint32_t> ids) {
    std::vector<SQuest> added;
    for (const auto id : ids) {
        SQuest quest{.user_pk = user.pk(), .quest_id = static_cast<std::int32_t>(id)};
        if (is(quest, eQuestType::Max) || find(user.data.QuestList, &SQuest::quest_id, quest.quest_id)) continue;
        setProgress(quest, is(quest, eQuestType::StoryQuest) ? progressSoFar(user, goalOf(quest)) : 0);
        user.data.QuestList.push_back(added.emplace_back(quest));
    }
    return added;
}

const PerUser<std::uint32_t> lastStoryQuest{"last quest of the story"};

// If the story has got new quests, a player who had finished it continues after the last one. Older saves lack that
// quest's id; there it follows from the stages that the player has won.
const NewDay continueStory{[](World& world, User& user, Day day) {
    constexpr std::pair<int, std::uint32_t> olderEnds[] = {{2304010, 1022}, {1106010, 1013}};
    const auto won = [&](int stage) { return find(user.data.DungeonDataList, &SClearDungoenData::mapid, stage); };
    const auto isStory = [](auto& quest) { return is(quest, eQuestType::StoryQuest); };
    if (!day.passed || std::ranges::any_of(user.data.QuestList, isStory)) return;
    auto last = lastStoryQuest.read(world, user);
    for (auto& [stage, quest] : olderEnds)
        if (!last && won(stage)) last = quest;
    const auto added = addQuests(user, questOfAnyKind(last).m_NextQuestID);
    if (!added.empty()) world.send(user, C2G_QUEST_UPDATE_ACK{.UpdateQuestDataList = added});
}};

C2G_QUEST_COMPLETE_ACK complete(World& world, User& user, const C2G_QUEST_COMPLETE_REQ& request) {
    auto& quests = user.data.QuestList;
    auto& completed = require(find(quests, &SQuest::quest_id, request.CompleteID), ERR_NO_QUEST);
    require(is(completed, eQuestState::SatisfyCondition), ERR_NO_QUESTSTATE);
    completed.progress_state = static_cast<std::int8_t>(eQuestState::RewardComplete);
    C2G_QUEST_COMPLETE_ACK ack{.CompleteQuestData = completed};

    const auto quest = questOfAnyKind(completed.quest_id);
    if (is(completed, eQuestType::StoryQuest)) lastStoryQuest.edit(world, user) = quest.m_ID;
    if (!is(completed, eQuestType::DailyQuest))
        std::erase_if(quests, [&](auto& one) { return one.quest_id == request.CompleteID; });
    for (auto& reward : quest.m_Complete.m_Reward) {
        requireRoom(user, 0, usesInventorySlot(reward));
        const auto got = grant(world, user, Gift::ofQuest(reward));
        ack.Reward_ItemDataList.insert(ack.Reward_ItemDataList.end(), got.items.begin(), got.items.end());
        if (got.stack.item_code) ack.Reward_MaterialItemDataList.push_back(got.stack);
    }

    if (const auto* group = tables().MemSpecialQuestGroup.find(quest.m_ID)) {
        std::erase_if(quests, [](auto& one) { return is(one, eQuestType::SpecialQuest); });
        addQuests(user, group->S_QuestID);
    }
    ack.NextQuestDataList = addQuests(user, quest.m_NextQuestID);

    const auto& own = user.own();
    ack.ChangeGold = own.gold;
    ack.ChangeHonor = own.honor;
    ack.ChangeCash = own.cash;
    ack.UserLevel = own.level;
    ack.UserExp = own.exp;
    return ack;
}

const Handler handlers[] = {complete};
}
}
