#pragma once
#include "data/store.h"

namespace Common {
enum class eAchievementType : std::uint32_t { None, Daily, Week, Normal, NotTap };
enum class eAchievementResultType : std::uint32_t {
    Key = 1,
    Gold,
    Cash,
    Honor,
    Card,
    SkillBook,
    FriendGacha = 11,
    ItemGacha,
    AurelLight = 21
};
enum class TimeRewardType {
    Cash = 1,
    Gold,
    Honor,
    Key,
    LowSoldierGem,
    MidSoldierGem,
    HightSoldierGem,
    VHightSoldierGem,
    LowItemGem,
    MidItemGem,
    HightItemGem,
    VHightItemGem
};
}

// A goal that the player can reach for a reward. Achievements form chains.
struct AchievementData {
    std::uint32_t MemCode = 0;
    Common::eAchievementType MemTabType{};
    std::uint32_t MemCriterionType = 0;  // what is counted
    std::uint32_t MemMaxValue = 0;
    Common::eAchievementResultType MemResultType{};
    std::uint32_t MemResultValue = 0;
    std::uint32_t MemNextCode = 0;
    std::int32_t MemIconCode = 0;
    std::uint32_t MemDungeonID = 0;  // not used
    std::uint32_t MemStartTime = 0;  // despite its name the icon of a daily or weekly achievement
    std::uint32_t MemEndTime = 0;    // not used
    Localized<std::string_view> MemTitle, MemText;
    std::int32_t MemRewardString = 0;  // text id

    // The player's progress
    std::int64_t pk = 0;
    std::uint32_t MemNowValue = 0;
    bool MemGetResult = false, MemIsPopupOpen = false;
};
void columns(Columns& c, const AchievementData& r);

// The goal for one of a stage's stars: an achievement without texts.
struct StarAchievementData : AchievementData {};
void columns(Columns& c, const StarAchievementData& r);

// The reward for a day's check-in.
struct CAttendanceData {
    std::int32_t Day = 0;
    std::int32_t VipLevel = 0;
    std::uint32_t MailRewardCode = 0;
};
void columns(Columns& c, const CAttendanceData& r);

// An additional reward each time the player has checked in on this many days in a row.
struct C7AttendanceData {
    std::uint32_t MailRewardCode = 0;
    std::int32_t Day = 0;
};
void columns(Columns& c, const C7AttendanceData& r);

// A day on which players from this VIP level on get the check-in's reward twice.
struct CAttendanceVipInfo {
    std::int32_t Day = 0;
    std::int32_t VipLevel = 0;
};
void columns(Columns& c, const CAttendanceVipInfo& r);

// A reward for old coins (Aurel pieces), which the player collects during an event.
struct CEventType1Data {
    std::int32_t Index = 0, RewardCode = 0;
    std::int32_t Price = 0;
    std::string_view PriceIcon;  // the coin's icon; also the code of the event to which the row belongs
    std::int32_t RewardIcon = 0;
    Localized<std::string_view> RewardText;
    Localized<std::int32_t> RewardTextSize{};
};
void columns(Columns& c, const CEventType1Data& r);

// A reward for reaching a player level.
struct CEventType2Data {
    std::int32_t Index = 0, Level = 0;
    std::int32_t RewardCode = 0, Icon = 0;
    Localized<std::string_view> RewardText;
    Localized<std::int32_t> RewardTextSize{};
};
void columns(Columns& c, const CEventType2Data& r);

struct CRouletteRewardData {
    std::int32_t Index = 0, RewardCode = 0;
    std::int32_t Percent = 0;
};
void columns(Columns& c, const CRouletteRewardData& r);

struct CRouletteInfo {
    std::int32_t IconNum = 0;
    std::int32_t MaxValue = 0;    // spins per day
    std::int32_t MinusCount = 0;  // points per spin
};
void columns(Columns& c, const CRouletteInfo& r);

// A daily reward for returning (type 1) or new players (type 2).
struct CPlayEventAttendanceBase {
    std::int32_t Index = 0, Type = 0, Day = 0;
    std::int32_t RewardCode = 0, IconNumber = 0;
    Localized<std::string_view> RewardText;
    Localized<std::int32_t> RewardTextSize{};
};
void columns(Columns& c, const CPlayEventAttendanceBase& r);

// Icon and texts for a kind of server event.
struct COtherEventData {
    std::uint32_t ID = 0;
    std::int32_t EventType = 0;
    std::int32_t IconNum = 0;
    Localized<std::string_view> EventName, EventInfo;
};
void columns(Columns& c, const COtherEventData& r);

// Two rewards for having been connected for `Time` seconds.
struct CAccessTimeReward {
    std::int32_t Index = 0, Time = 0;
    std::array<Common::TimeRewardType, 2> ItemType{};
    std::array<std::int32_t, 2> ItemValue{}, IconNum{};
};
void columns(Columns& c, const CAccessTimeReward& r);

// Free keys, which the player can take `Time` seconds after those of the row before.
struct CKeyReward {
    std::int32_t Index = 0;
    std::int32_t Key = 0, Time = 0;
    std::int32_t IconNum = 0;
};
void columns(Columns& c, const CKeyReward& r);

struct EventTables {
    EventTables();
    LastRow<&AchievementData::MemCode> MemAchievementData;
    FirstRow<&AchievementData::MemCode, StarAchievementData> MemStarAchievementData;
    Groups<&CAttendanceData::Day> MemAttendanceData;
    AllRows<C7AttendanceData> Mem7AttendanceData;
    AllRows<CAttendanceVipInfo> MemAttendanceVipinfo;
    AllRows<CEventType1Data> MemEventType1;
    AllRows<CEventType2Data> MemEventType2;
    AllRows<CRouletteRewardData> MemRouletteRewardData;
    AllRows<CRouletteInfo> MemRouletteInfo;
    Groups<&CPlayEventAttendanceBase::Type> MemPlayEventAttendanceData;
    AllRows<COtherEventData> MemEventDataList;
    LastRow<&CAccessTimeReward::Index> MemAccessTimeRewardData;
    LastRow<&CKeyReward::Index> MemKeyRewardData;

    // If a day has only one row, this row applies to all VIP levels.
    CAttendanceData* GetAttendanceData(std::int32_t day, std::int32_t vipLevel) const;
    COtherEventData* GetOtherEventData(std::int32_t type) const;
    const AllRows<CRouletteRewardData>& GetRouletteRewardData() const { return MemRouletteRewardData; }
    CRouletteInfo GetRouletteInfo() const;  // the last row; all 0 if there is none
};
