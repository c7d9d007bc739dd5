#pragma once
#include "data/store.h"

namespace Common {
enum class eDailyDungeon_Day { eNull, eMonday, eTuesday, eWednesday, eThursday, eFriday, eSaturday, eSunday };
enum class DayOfTheWeek { eMonday, eTuesday, eWednesday, eThursday, eFriday, eSaturday, eSunday };
}

// A weekly dungeon at one difficulty. The rows of a dungeon are sorted from easy to hard.
struct CDailyDungeon {
    static constexpr std::size_t slots = 5;

    std::int32_t Index = 0;
    std::vector<std::int32_t> eDay, OpenTime, CloseTime;  // days (eDailyDungeon_Day) and hours; resized to `slots`
    std::int32_t MapID = 0;
    std::int32_t Icon = 0;
    std::int32_t OpenCost = 0;    // dungeon tickets that open it outside its regular hours
    std::int32_t InjurtTime = 0;  // minutes for which it stays open after the player has paid to open it
};
void columns(Columns& c, const CDailyDungeon& r);
const char* faultOf(const CDailyDungeon& r);
bool finishRow(CDailyDungeon& r);

// A stage of the crusade.
struct CBurningCrusadeData {
    std::uint32_t DunCode = 0, DunNext = 0;  // the stage, and the one after it
    std::int32_t BoxReward = 0;              // code of its reward box
    std::int32_t KeyValue = 0;               // keys that the entry costs
    Common::DayOfTheWeek Day{};
};
void columns(Columns& c, const CBurningCrusadeData& r);

// The price of healing in the crusade.
struct CBCHPAurelCount {
    std::int32_t Count = 0;  // 1 for the first healing of a day, 2 for the second, and so on
    std::int32_t Aurel = 0;  // in Aurel light
};
void columns(Columns& c, const CBCHPAurelCount& r);

// A raid boss at one level, and the three rewards that its window promises.
struct CRaidBaseData {
    std::int32_t BossCode = 0, BossLv = 0;
    std::int32_t RewardIcon1 = 0, RewardIcon2 = 0, RewardIcon3 = 0;
    Localized<std::string_view> RewardTitle1, RewardTitle2, RewardTitle3;
    Localized<std::string_view> RewardInfo1, RewardInfo2, RewardInfo3;
    Localized<std::string_view> BossInfo;
};
void columns(Columns& c, const CRaidBaseData& r);

// The mail rewards of a raid: for the three players with the most damage, for joining, and for finding the boss.
struct CRaidRewardData {
    std::int32_t BossCode = 0;
    std::int32_t Reward_Damage1 = 0, Reward_Damage2 = 0, Reward_Damage3 = 0;
    std::int32_t Reward_Join = 0, Reward_Find = 0;
};
void columns(Columns& c, const CRaidRewardData& r);

// The rules for raids against one kind of boss.
struct CRaidChanceLimitData {
    std::int32_t Index = 0;           // the kind (Raid::kindOf)
    std::int32_t KeyValue = 0;        // keys that an attack costs
    std::int32_t ChallengeCount = 0;  // attacks per player
    std::string_view SoundEffectName, MapName;
};
void columns(Columns& c, const CRaidChanceLimitData& r);

// The rules of the Vevuve tower.
struct VevuveBase {
    std::uint32_t MaxKey = 0, CostKey = 0;  // attempts per day; CostKey is not used
    std::uint32_t MaxStage = 0;
};
void columns(Columns& c, const VevuveBase& r);

// A reward of the Vevuve tower.
struct VevuveReward {
    std::uint32_t ID = 0;
    std::uint32_t RewardIndex = 0;
    Localized<std::string_view> Text;
};
void columns(Columns& c, const VevuveReward& r);

// A range of arena ranks, from Rank to the one before the next row's Rank.
struct CArenaData {
    std::int32_t Rank = 0;
    std::int32_t Cash = 0, Gold = 0, Honor = 0;  // only in old versions of the table
    std::int32_t RankIcon = 0, RankName = 0;
    std::int32_t DailySeasonPoint = 0, DailyArenaMedal = 0, WeekCash = 0, WeekArenaMedal = 0;
    std::int32_t WinSeasonPoint = 0, DefenceSeasonPoint = 0;
    // These six values are not used.
    std::int32_t MyArenaAttack = 0, MyArenaDefence = 0, MyArenaHp = 0;
    std::int32_t EnemyArenaAttack = 0, EnemyArenaDefence = 0, EnemyArenaHp = 0;
    std::int32_t MaxSeasonPoint = 0;  // season points stop growing here
};
void columns(Columns& c, const CArenaData& r);

struct ModeTables {
    ModeTables();
    Groups<&CDailyDungeon::Index> MemDailyDungeon;
    AllRows<CBurningCrusadeData> MemBurningCrusadeList;
    AllRows<CBCHPAurelCount> MemBCHPAurelCountList;
    FirstRow<&CRaidBaseData::BossCode> MemRaidBaseData;
    FirstRow<&CRaidRewardData::BossCode> MemRaidRewardData;
    FirstRow<&CRaidChanceLimitData::Index> MemRaidChanceLimitData;
    AllRows<VevuveBase> MemVevuveBase;
    AllRows<VevuveReward> MemVevuveReward;
    AllRows<CArenaData> MemArenaData;

    // If no row matches, the first two return the last row, or null if the table is empty.
    CArenaData* GetArenaData(std::int32_t rank) const;  // the range that contains the rank
    // For the rewards in old versions of the table, in which Rank is the last rank of a range
    CArenaData* GetRankReward(std::int32_t rank) const;
    std::string GetRankStringData(std::int32_t rank) const;  // such as "3.", "7. ~ 10." or "Unranked"
};
