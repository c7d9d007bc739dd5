#pragma once
#include "data/store.h"

namespace Common {
struct sTownUnitStatus {
    std::int32_t UnitHP = 0, UnitDef = 0, UnitAtt = 0;
};
}

// The values of a town at a player level.
struct CSiegeInfoData {
    std::int32_t UserLevel = 0;
    std::int32_t GateHp = 0, GateDef = 0;
    std::int32_t AttackWeaponCnt = 0, DefenceWeaponCnt = 0;      // how many kinds of siege engines are open
    std::int32_t AttackWeaponLimit = 0, DefenceWeaponLimit = 0;  // how many siege engines may be placed
    std::int32_t ReSerchGold = 0;                                // price of searching for another opponent; not used
};
void columns(Columns& c, const CSiegeInfoData& r);

// The waiting time after a number of sieges. Not used.
struct CSiegeTimeData {
    std::int32_t Time = 0;  // seconds
    std::int32_t SiegeCnt = 0;
};
void columns(Columns& c, const CSiegeTimeData& r);

// The points won or lost by a siege.
struct CSiegeRating_Point {
    std::int32_t MinValue = 0, MaxValue = 0;     // how many points the opponent is ahead
    std::int32_t PlusScore = 0, MinusScore = 0;  // won with a victory; lost with a defeat
};
void columns(Columns& c, const CSiegeRating_Point& r);

// A tier of the siege season.
struct CSiegeRank_Degred {
    std::int32_t Index = 0;
    std::int32_t RankName = 0;  // text id
    std::int32_t IconNum = 0;
    std::int64_t MinPoint = 0, MaxPoint = 0;
    std::int32_t RewardCash = 0, RewardTrophy = 0;
    std::int32_t MinRank = 0, MaxRank = 0;  // a MinRank of 0 admits any rank
    std::int32_t InitPoint = 0;             // the score of a new player, in the lowest tier
    std::int32_t ResetPoint = 0;            // the score with which players of this tier begin the next season
};
void columns(Columns& c, const CSiegeRank_Degred& r);

// An entry in the list of tiers.
struct CRank_List {
    std::int32_t IconNum = 0;
    Localized<std::string_view> Text1, Text2, Name;
};
void columns(Columns& c, const CRank_List& r);

// The price of promoting a siege engine from this rank to the next.
struct CSiegeUnitRacipe {
    std::int32_t RankNumber = 0;
    std::array<std::uint32_t, 2> MaterialCode{};
    std::array<std::int32_t, 2> MaterialValue{};
    std::int32_t GoldValue = 0;
};

// A kind of siege engine. The code of an engine is the key plus its rank.
struct CTowerRacipeData {
    std::int32_t Type = 0;
    std::uint32_t Key = 0;  // the type with 0 as its last digit
    std::array<CSiegeUnitRacipe, 4> Racipe;
};
void columns(Columns& c, const CTowerRacipeData& r);
bool finishRow(CTowerRacipeData& r);

struct SiegeTables {
    SiegeTables();
    FirstRow<&CSiegeInfoData::UserLevel> MemSiegeInfoData;
    AllRows<CSiegeTimeData> MemSiegeTimeData;
    AllRows<CSiegeRating_Point> MemSiegeRating_PointList;
    AllRows<CSiegeRank_Degred> MemSiegeRank_DegredList;
    AllRows<CRank_List> MemRankList;
    FirstRow<&CTowerRacipeData::Key> MemTowerRacipe;

    CSiegeInfoData* GetSiegeInfo(std::int32_t level) const { return MemSiegeInfoData.find(level); }

    // Return the player level at which this number of kinds of siege engines is open, or -1.
    std::int32_t GetSiegeInfo_AttackWeapon(std::int32_t count) const;
    std::int32_t GetSiegeInfo_DeffenceWeapon(std::int32_t count) const;

    CSiegeRank_Degred* GetSiegeTierData(std::int64_t score, std::int32_t rank) const;
    CSiegeUnitRacipe* GetTownUnitRacipeData(std::uint32_t code) const;
    std::int32_t GetTownUnitRacipeID(std::uint32_t code) const;  // -1 for none

    // Not called by the game:
    CSiegeInfoData* GetSiegeInfo() const;  // for the current player; defined in player/own_rows.cpp
};
