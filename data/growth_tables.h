#pragma once
#include "data/soldier_tables.h"

enum class eMercenaryPlusStarKind { Combine, Evolution, Transcendence, Awakening, Reinfocement };
enum class eFormationLineType { OffensiveV1, DeffensiveV1, BalanceV1 };
// A full line of soldiers on one of the three formation boards: H from front to back, V from top to bottom, D diagonal.
enum class eHiddenBonusLineType {
    OffensiveH,
    DeffensiveH,
    BalanceH,
    OffensiveV,
    DeffensiveV,
    BalanceV,
    OffensiveD,
    DeffensiveD,
    BalanceD
};

// How stats grow, by rank and type. With each level and enchant level, a soldier gains a share of the MemLevel… values,
// and a hero (eAdventurer) of the MemAdventurerLevel… values. An enchant level of a siege engine adds MemEnchant…
// percent.
struct MercenaryBonusStatus {
    std::uint32_t MemRank = 0;
    eMercenaryType MemType{};
    float MemLevelHp = 0, MemLevelAttack = 0, MemLevelDefence = 0;
    float MemEnchantHp = 0, MemEnchantAtatck = 0, MemEnchantDefence = 0;
    float MemAdventurerLevelHp = 0, MemAdventurerLevelAttack = 0, MemAdventurerLevelDefence = 0;
};
void columns(Columns& c, const MercenaryBonusStatus& r);

// The stat gains for each enchant level above 30.
struct MercenaryBonusStatus2 {
    std::uint32_t MemRank = 0;
    eMercenaryType MemType{};
    float MemLevelHp = 0, MemLevelAttack = 0, MemLevelDefence = 0;
    float MemAdventurerLevelHp = 0, MemAdventurerLevelAttack = 0, MemAdventurerLevelDefence = 0;
};
void columns(Columns& c, const MercenaryBonusStatus2& r);

// The experience for an enchant level, in an older form. The game's rules use MercenaryExp instead.
struct MercenaryEnchantCost {
    std::uint32_t Rank = 0;
    std::int32_t Enchant = 0;
    std::int32_t Exp = 0;     // from the level before to this one
    std::int32_t ExpMax = 0;  // from level 0 to this one
};
void columns(Columns& c, const MercenaryEnchantCost& r);

// The price of an improvement: Aurel light for combining, gold for the others.
struct MercenaryEvolutionCost {
    eMercenaryPlusStarKind MemKind{};
    std::uint32_t MemRank = 0;
    std::uint32_t MemExpense = 0;
};
void columns(Columns& c, const MercenaryEvolutionCost& r);

// The experience that leads from a soldier's level to the next one (MemExp), and the total at which the level ends.
struct MercenaryLv {
    std::uint32_t MemLevel = 0;
    std::uint32_t MemExp = 0;
    std::uint32_t MemTotalExp = 0;
};
void columns(Columns& c, const MercenaryLv& r);

// The experience that leads to an enchant level: from the one before (MemExp), and from 0 (MemTotalExp). A row of the
// table holds an entry for each rank.
using MercenaryExp = MercenaryLv;
struct MercenaryExpRow {
    std::array<MercenaryExp, 6> Ranks;
};
void columns(Columns& c, const MercenaryExpRow& r);

// The bonus that a formation board gives to all soldiers on it.
struct CFormationBonus {
    eFormationLineType LineType{};
    float Basicbonus = 0;        // at level 1 of the board, in percent
    float Plusbonus = 0;         // added by each further level
    std::string_view Bonustype;  // name of the stat
};
void columns(Columns& c, const CFormationBonus& r);

// The bonus for the soldiers in a full line.
struct CFormationHiddenBonus {
    eHiddenBonusLineType LineType{};
    float Plusbonus = 0;                // at level 1 of the board, in percent
    std::int32_t Changebonuslevel = 0;  // the bonus grows each time the board has gained this many levels; 0: never
    float Changebonusvalue = 0;         // by how much it grows
    std::string_view Bonustype;         // name of the stat
};
void columns(Columns& c, const CFormationHiddenBonus& r);

// The materials for evolving a soldier.
struct CFriendEvolvData {
    std::uint32_t Grade = 0;
    std::array<std::uint32_t, 3> MaterialCode{};
    std::array<std::int32_t, 3> MaterialValue{};
    std::array<std::int32_t, 3> MatIconNum{};
    eMercenaryBattleType MerType{};
    eMercenaryType BattleType{};
};
void columns(Columns& c, const CFriendEvolvData& r);

struct CSoldierSellData {
    std::uint32_t Grade = 0;
    std::int32_t Level = 0;  // enchant level
    std::int32_t SellGold = 0;
};
void columns(Columns& c, const CSoldierSellData& r);

// The chance and the cost of transcending with a material soldier of this rank. Not used: transcending always succeeds,
// and costs only gold (MercenaryEvolutionCost).
struct SoldierTransData {
    std::int32_t MatGrade = 0;
    std::int32_t Per = 0;  // chance in percent
    std::uint32_t MatCode = 0;
    std::int32_t MatValue = 0;
    std::int32_t Gold = 0;
};
void columns(Columns& c, const SoldierTransData& r);

// The price of one enchant level of a siege weapon.
struct CWeaponData {
    std::int32_t Grade = 0;
    std::int32_t Gold = 0;
};
void columns(Columns& c, const CWeaponData& r);

struct GrowthTables {
    GrowthTables();
    AllRows<MercenaryBonusStatus> MemMerCenaryBonusStatusData;
    AllRows<MercenaryBonusStatus2> MemMerCenaryBonusStatusData2;
    AllRows<MercenaryEnchantCost> MemMerCenaryEnchantCostData;
    AllRows<MercenaryEvolutionCost> MemMerCenaryEvolutionCostData;
    AllRows<MercenaryLv> MemMerCenaryLvData;
    AllRows<MercenaryExpRow> MemMerCenaryExpData;
    AllRows<CFormationBonus> MemMerCenaryFormationVData;
    FirstRow<&CFormationHiddenBonus::LineType> MemFormationHiddenBonusData;
    AllRows<CFriendEvolvData> MemFriendEvolvData;
    AllRows<CSoldierSellData> MemSoldierSellData;
    AllRows<SoldierTransData> MemSoldierTransData;
    FirstRow<&CWeaponData::Grade> MemWeaponData;

    MercenaryBonusStatus* GetMercenaryBonusStatus(std::uint32_t rank, eMercenaryType type) const;
    MercenaryBonusStatus2* GetMercenaryBonusStatus2(std::uint32_t rank, eMercenaryType type) const;
    MercenaryEvolutionCost* GetMercenaryEvolutionCost(eMercenaryPlusStarKind kind, std::uint32_t rank) const;
    MercenaryEvolutionCost* GetMercenaryEvolutionCost(eMercenaryPlusStarKind kind) const;

    // Experience of soldier levels. These return 0 or null beyond the end of the table.
    MercenaryLv* GetMerLvData(std::int32_t level) const;
    std::uint32_t GetMerCenaryLvData(std::int32_t level) const;
    std::uint32_t GetTotalLowMerCenaryLvData(std::int32_t level) const;
    std::uint32_t GetTotalLowMerCenaryExpData_New(std::int32_t level) const {
        return GetTotalLowMerCenaryLvData(level);
    }
    // Returns the last completed level, which is one below the soldier's level.
    int GetNowLvMercenaryData_TotalExp_New(std::uint32_t totalExp) const;

    // Experience of enchant levels. Ranks above the last one in the table use its values.
    const MercenaryExp* GetMerExpData(std::int32_t level, std::uint32_t rank) const;
    std::uint32_t GetMerCenaryExpData(std::int32_t level, std::uint32_t rank) const;
    std::uint32_t GetTotalLowMerCenaryExpData(std::int32_t level, std::uint32_t rank) const;
    int GetNowLvMercenaryData_TotalExp(std::uint32_t totalExp, std::uint32_t rank) const;

    CFormationBonus* GetFormationBonus(int type) const;
    CFriendEvolvData* GetFriendEvolvData(std::uint32_t rank, eMercenaryBattleType merType, eMercenaryType type) const;
    std::int32_t GetSoldierSellGold(std::uint32_t rank, std::int32_t level) const;
    CWeaponData* GetWeaponPlusData(std::int32_t rank) const { return MemWeaponData.find(rank); }

    // Not called by the game:
    MercenaryEnchantCost* GetMercenaryEnchantCost(std::uint32_t rank, std::int32_t enchant) const;
    int GetEndEnchant(std::uint32_t rank, std::int32_t exp) const;  // returns the enchant level for this experience
    SoldierTransData* GetSoldierTransData(std::int32_t materialRank) const;
};
