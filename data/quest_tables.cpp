#include "data/quest_tables.h"

#include <limits>

QuestTables::QuestTables() = default;

namespace {
void storyColumns(Columns& c, const QuestData& r) {
    c("id", r.m_ID);
    c("completion", r.m_CompleteID);
    c("next", r.m_NextQuestID);
    c("sort", r.m_SortType);
    c("icon", r.m_QuestIconNumber);
    c("acceptTalk", r.m_AcceptTextID);
    c("completeTalk", r.m_CompleteTextID);
    c("navi", r.m_Navi);
    c("stage", r.m_DungoenID);
}

void textColumns(Columns& c, const QuestBase& r) {
    c("title", r.m_QuestTitle);
    c("purpose", r.m_QuestPurpose);
    c("text", r.m_QuestContentText);
}

template <class Quest>
Quest copyOf(const Quest* row) {
    return row ? *row : Quest();
}
}

void columns(Columns& c, const QuestData& r) {
    storyColumns(c, r);
    c("npc", r.MemNpcTextures);
    textColumns(c, r);
    c.since(3, "npcName", r.MemNpcName);
    for (std::size_t wave = 0; wave < r.WaveStart.size(); ++wave) {
        c("start" + std::to_string(wave + 1), r.WaveStart[wave]);
        c("end" + std::to_string(wave + 1), r.WaveEnd[wave]);
    }
}

void columns(Columns& c, const TownQuestData& r) {
    storyColumns(c, r);
    textColumns(c, r);
}

void columns(Columns& c, const DailyQuestData& r) {
    c("id", r.m_ID);
    c("completion", r.m_CompleteID);
    c("icon", r.m_QuestIconNumber);
    c("navi", r.m_Navi);
    textColumns(c, r);
}

void columns(Columns& c, const SpecialQuestData& r) {
    c("id", r.m_ID);
    c("completion", r.m_CompleteID);
    c("next", r.m_NextQuestID);
    c("sort", r.m_SortType);
    c("icon", r.m_QuestIconNumber);
    c("navi", r.m_Navi);
    c("stage", r.m_DungoenID);
    textColumns(c, r);
}

void columns(Columns& c, const CSpecialQuestGroup& r) {
    c("quest", r.QuestID);
    c("opens", r.S_QuestID);
}

void columns(Columns& c, const QuestCompleteData& r) {
    c("id", r.m_ID);
    c("condition", r.m_ConditionType);
    c("target", r.m_ConditionID);
    c("count", r.m_NumberCondition);
    c("type1", r.m_Reward[0].m_Type);
    c("type2", r.m_Reward[1].m_Type);
    c("reward1", r.m_Reward[0].m_RewardID);
    c("reward2", r.m_Reward[1].m_RewardID);
    c("amount1", r.m_Reward[0].m_Valume);
    c("amount2", r.m_Reward[1].m_Valume);
    c("icon1", r.m_Reward[0].m_IconNumber);
    c("icon2", r.m_Reward[1].m_IconNumber);
}

void columns(Columns& c, const QuestTalkDirect& r) {
    c("id", r.m_ID);
    c("portrait", r.m_PortraitResourceName);
    c("side", r.m_PortraitPos);
    c("next", r.m_NextID);
    c("speaker", r.m_PortraitName);
    c("text", r.m_ContentText);
}

void columns(Columns& c, const CTutorialData& r) {
    c("id", r.ID);
    c("text", r.Text);
}

void columns(Columns& c, const CTutorialDialogue& r) {
    c("id", r.Index);
    c("portrait", r.TexName);
    c("side", r.Pos);
    c("next", r.Order);
    c("speaker", r.NpcName);
    c("text", r.Talk);
}

void columns(Columns& c, const CTutorialList& r) {
    c("index", r.Index);
    c("window", r.UIName);
    c("level", r.Level);
    c("title", r.Title);
    c("explain", r.Explain);
    c.group("soldiers", {{"code", r.SoldierID}, {"level", r.SoldierLv}});
    c.group("addSoldiers", {{"code", r.AddSoldierID}, {"level", r.AddSoldierLv}});
    c.group("removeSoldiers", {{"code", r.DeleteSoldierID}});
    c.group("items",
            {{"code", r.ItemID}, {"enchant", r.ItemEnchant}, {"option", r.ItemOption}, {"value", r.ItemValue}});
    c.group(
        "addItems",
        {{"code", r.AddItemID}, {"enchant", r.AddItemEnchant}, {"option", r.AddItemOption}, {"value", r.AddItemValue}});
    c.group("removeItems", {{"code", r.DeleteItemID}});
    c.group("materials", {{"code", r.MaterialID}, {"count", r.MaterialCnt}, {"change", r.ChangeMaterialCnt}});
    c.group("money", {{"type", r.MoneyType}, {"value", r.MoneyValue}, {"change", r.ChangeMoneyValue}});
    c.group("units", {{"code", r.WarfareID}, {"enchant", r.WarfareEnchant}});
    c.group("addUnits", {{"code", r.AddWarfareID}, {"enchant", r.AddWarfareEnchant}});
    c.group("talks", {{"id", r.TalkID}});
    c("icon", r.IconCode);
    c("rewardText", r.RewardString);
}

void QuestTables::NumberTutorialBelongings() {
    const auto idsFor = [](const std::vector<std::int32_t>& codes, auto id) {
        std::vector<std::int64_t> ids;
        for (auto code : codes) ids.push_back(id(code));
        return ids;
    };
    const auto countUp = [](std::int64_t& counter) { return [&counter](std::int32_t) { return counter++; }; };
    const auto findIn = [](const std::vector<std::int32_t>& codes, const std::vector<std::int64_t>& ids) {
        return [&](std::int32_t code) {
            const auto at = std::ranges::find(codes, code);
            return at == codes.end() ? 0 : ids[at - codes.begin()];
        };
    };
    std::int64_t nextSoldier = 1, nextItem = 1;
    for (auto& r : MemTutorialQuestList) {
        r.SoldierPK = idsFor(r.SoldierID, countUp(nextSoldier));
        r.AddSoldierPK = idsFor(r.AddSoldierID, countUp(nextSoldier));
        r.DeleteSoldierPK = idsFor(r.DeleteSoldierID, findIn(r.SoldierID, r.SoldierPK));
        r.ItemPK = idsFor(r.ItemID, countUp(nextItem));
        r.AddItemPK = idsFor(r.AddItemID, countUp(nextItem));
        r.AddDeleteItemPK = idsFor(r.DeleteItemID, findIn(r.AddItemID, r.AddItemPK));
        r.MaterialPK = idsFor(r.MaterialID, [](std::int64_t code) { return code + 1'000'000'000; });
        r.MemState = 0;
    }
}

QuestData QuestTables::GetQuestData(std::uint32_t id) const {
    const QuestData* town = MemTownQuestData.find(id);
    return copyOf(town ? town : MemDungeonQuestData.find(id));
}
DailyQuestData QuestTables::GetDailyQuestData(std::uint32_t id) const { return copyOf(MemDailyQuestData.find(id)); }
SpecialQuestData QuestTables::GetSpecialQuestData(std::uint32_t id) const {
    return copyOf(MemSpecialQuestData.find(id));
}

std::int32_t QuestTables::GetQuestWeight(std::uint32_t id) const {
    if (const auto quest = MemDungeonQuestData.find(id)) return quest->m_SortType;
    if (const auto quest = MemTownQuestData.find(id)) return quest->m_SortType;
    if (MemDailyQuestData.contains(id)) return 5;
    if (const auto quest = MemSpecialQuestData.find(id)) return quest->m_SortType;
    return std::numeric_limits<std::int32_t>::max();
}

eQuestType QuestTables::GetQuestDataType(std::uint32_t id) const {
    if (QuestDataExist(id)) return eQuestType::StoryQuest;
    if (MemDailyQuestData.contains(id)) return eQuestType::DailyQuest;
    return MemSpecialQuestData.contains(id) ? eQuestType::SpecialQuest : eQuestType::Max;
}
