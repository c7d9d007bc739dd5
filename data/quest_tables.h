#pragma once
#include "data/dungeon_tables.h"

enum class eQuestType { StoryQuest, DailyQuest, SpecialQuest, Max };
enum class eQuestConditionType {
    None,
    StageClear,
    ArenaChallenge,
    DestinyTowerChallenge,
    WarfareChallenge,
    UserLevel,
    TryStrengthenUnit,
    MonsterKill
};

struct QuestReward {
    std::int32_t m_Type = 0;       // an eQuestRewardType
    std::uint32_t m_RewardID = 0;  // code of the item or mail reward; 0 for currencies
    std::int32_t m_Valume = 0;     // amount
    std::int32_t m_IconNumber = 0;
};

// The condition that completes a quest, and its rewards.
struct QuestCompleteData {
    std::uint32_t m_ID = 0;
    eQuestConditionType m_ConditionType{};
    std::uint32_t m_ConditionID = 0;     // the stage, or another target
    std::int32_t m_NumberCondition = 0;  // how often it must be done, or the level to reach
    std::array<QuestReward, 2> m_Reward;
};
void columns(Columns& c, const QuestCompleteData& r);

// A line of dialogue, spoken when a quest is accepted or completed.
struct QuestTalkDirect {
    std::uint32_t m_ID = 0;
    std::string_view m_PortraitResourceName;
    Common::eQuestPortraitPos m_PortraitPos{};
    std::uint32_t m_NextID = 0;  // 0 for the last line
    Localized<std::string_view> m_PortraitName, m_ContentText;
};
void columns(Columns& c, const QuestTalkDirect& r);

// The fields that all quests have.
struct QuestBase {
    std::uint32_t m_ID = 0, m_CompleteID = 0;
    std::int32_t m_QuestIconNumber = 0;
    std::int32_t m_Navi = 0;  // the screen to which the quest guides the player
    Localized<std::string_view> m_QuestTitle, m_QuestPurpose, m_QuestContentText;
    QuestCompleteData m_Complete;  // filled by questOfAnyKind()
};

// A story quest.
struct QuestData : QuestBase {
    std::array<std::uint32_t, 4> m_NextQuestID{};
    std::int32_t m_SortType = 0;
    std::uint32_t m_AcceptTextID = 0, m_CompleteTextID = 0;  // ids of the first lines in the table "queststory"
    std::uint32_t m_DungoenID = 0;
    std::string_view MemNpcTextures;
    Localized<std::string_view> MemNpcName;
    // Ids of the dialogues before and after each wave, indexed by the wave's number, from 1. WaveStart[0] is for the
    // start of the battle.
    std::array<std::int32_t, 4> WaveStart{}, WaveEnd{};
    std::vector<QuestTalkDirect> m_AcceptDirect, m_CompleteDirect;  // only filled in accepted quests
};
void columns(Columns& c, const QuestData& r);

// A town quest: like a story quest, but without a speaker and dialogues for waves.
struct TownQuestData : QuestData {};
void columns(Columns& c, const TownQuestData& r);

struct DailyQuestData : QuestBase {};
void columns(Columns& c, const DailyQuestData& r);

struct SpecialQuestData : QuestBase {
    std::array<std::uint32_t, 1> m_NextQuestID{};
    std::int32_t m_SortType = 0;
    std::uint32_t m_DungoenID = 0;
};
void columns(Columns& c, const SpecialQuestData& r);

// The special quests that open when a quest is completed.
struct CSpecialQuestGroup {
    std::uint32_t QuestID = 0;
    std::array<std::uint32_t, 4> S_QuestID{};
};
void columns(Columns& c, const CSpecialQuestGroup& r);

struct CTutorialData {
    std::uint32_t ID = 0;
    Localized<std::string_view> Text;
};
void columns(Columns& c, const CTutorialData& r);

struct CTutorialDialogue {
    std::int32_t Index = 0;
    std::string_view TexName;
    Common::eQuestPortraitPos Pos{};
    std::int32_t Order = 0;  // the next line; 0 for the last
    Localized<std::string_view> NpcName, Talk;
};
void columns(Columns& c, const CTutorialDialogue& r);

// A lesson of the guide. While it runs, the game pretends that the player owns, gains and loses the things listed here.
struct CTutorialList {
    std::int32_t Index = 0;
    std::string_view UIName;  // the layout that contains the lesson's steps
    std::int32_t Level = 0;
    std::int32_t Title = 0, Explain = 0;  // text ids
    std::vector<std::int32_t> SoldierID, SoldierLv, AddSoldierID, AddSoldierLv, DeleteSoldierID;
    std::vector<std::int32_t> ItemID, ItemEnchant, ItemOption, ItemValue;
    std::vector<std::int32_t> AddItemID, AddItemEnchant, AddItemOption, AddItemValue, DeleteItemID;
    std::vector<std::int32_t> MaterialID, MaterialCnt, ChangeMaterialCnt;
    std::vector<std::int32_t> MoneyType, MoneyValue, ChangeMoneyValue;
    std::vector<std::int32_t> WarfareID, WarfareEnchant, AddWarfareID, AddWarfareEnchant;
    std::vector<std::int32_t> TalkID;
    std::int32_t IconCode = 0;
    std::int32_t RewardString = 0;

    // The server ids that the game makes up for these things, in the same order. DeleteSoldierPK repeats the ids of
    // SoldierPK, and AddDeleteItemPK those of AddItemPK, for the same codes; 0 if there is none.
    std::vector<std::int64_t> SoldierPK, AddSoldierPK, DeleteSoldierPK, ItemPK, AddItemPK, AddDeleteItemPK, MaterialPK;
    std::int32_t MemState = 0;  // not used
};
void columns(Columns& c, const CTutorialList& r);

struct QuestTables {
    QuestTables();
    FirstRow<&QuestBase::m_ID, QuestData> MemDungeonQuestData;
    FirstRow<&QuestBase::m_ID, TownQuestData> MemTownQuestData;
    FirstRow<&QuestBase::m_ID, DailyQuestData> MemDailyQuestData;
    FirstRow<&QuestBase::m_ID, SpecialQuestData> MemSpecialQuestData;
    FirstRow<&CSpecialQuestGroup::QuestID> MemSpecialQuestGroup;
    FirstRow<&QuestCompleteData::m_ID> MemQuestCompleteData;
    Groups<&QuestTalkDirect::m_ID> MemQuestTalkDirect;  // a line may have several rows; find() returns the first
    FirstRow<&CTutorialData::ID> MemTutorialData;
    LastRow<&CTutorialDialogue::Index> MemTutorialDialogue;
    AllRows<CTutorialList> MemTutorialQuestList;
    void NumberTutorialBelongings();  // makes up the server ids in MemTutorialQuestList

    // These return copies. All fields are 0 if there is no such quest.
    QuestData GetQuestData(std::uint32_t id) const;
    DailyQuestData GetDailyQuestData(std::uint32_t id) const;
    SpecialQuestData GetSpecialQuestData(std::uint32_t id) const;

    bool QuestDataExist(std::uint32_t id) const {
        return MemDungeonQuestData.contains(id) || MemTownQuestData.contains(id);
    }
    std::int32_t GetQuestWeight(std::uint32_t id) const;  // sort key; unknown quests come last
    eQuestType GetQuestDataType(std::uint32_t id) const;
    CTutorialDialogue* GetTutorialTalk(std::int32_t index) const { return MemTutorialDialogue.find(index); }
};
