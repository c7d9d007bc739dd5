#include "data/growth_tables.h"

GrowthTables::GrowthTables() = default;

void columns(Columns& c, const MercenaryBonusStatus& r) {
    c("rank", r.MemRank);
    c("type", r.MemType);
    c("hp", r.MemLevelHp);
    c("attack", r.MemLevelAttack);
    c("defence", r.MemLevelDefence);
    c("enchantHp", r.MemEnchantHp);
    c("enchantAttack", r.MemEnchantAtatck);
    c("enchantDefence", r.MemEnchantDefence);
    c("adventurerHp", r.MemAdventurerLevelHp);
    c("adventurerAttack", r.MemAdventurerLevelAttack);
    c("adventurerDefence", r.MemAdventurerLevelDefence);
}

void columns(Columns& c, const MercenaryBonusStatus2& r) {
    c("rank", r.MemRank);
    c("type", r.MemType);
    c("hp", r.MemLevelHp);
    c("attack", r.MemLevelAttack);
    c("defence", r.MemLevelDefence);
    c("adventurerHp", r.MemAdventurerLevelHp);
    c("adventurerAttack", r.MemAdventurerLevelAttack);
    c("adventurerDefence", r.MemAdventurerLevelDefence);
}

void columns(Columns& c, const MercenaryEnchantCost& r) {
    c("rank", r.Rank);
    c("enchant", r.Enchant);
    c("exp", r.Exp);
    c("expMax", r.ExpMax);
}

void columns(Columns& c, const MercenaryEvolutionCost& r) {
    c("kind", r.MemKind);
    c("rank", r.MemRank);
    c("gold", r.MemExpense);
}

void columns(Columns& c, const MercenaryLv& r) {
    c("level", r.MemLevel);
    c("exp", r.MemExp);
    c("totalExp", r.MemTotalExp);
}

void columns(Columns& c, const MercenaryExpRow& r) {
    for (std::size_t i = 0; i < r.Ranks.size(); ++i) {
        const int since = i ? 4 : INT_MIN;  // older versions of the table have a single rank
        const auto rank = std::to_string(i + 1);
        c.since(since, "level" + rank, r.Ranks[i].MemLevel);
        c.since(since, "exp" + rank, r.Ranks[i].MemExp);
        c.since(since, "totalExp" + rank, r.Ranks[i].MemTotalExp);
    }
}

void columns(Columns& c, const CFormationBonus& r) {
    c("line", r.LineType);
    c("basic", r.Basicbonus);
    c("plus", r.Plusbonus);
    c("stat", r.Bonustype);
}

void columns(Columns& c, const CFormationHiddenBonus& r) {
    c("line", r.LineType);
    c("plus", r.Plusbonus);
    c("changeLevel", r.Changebonuslevel);
    c("changeValue", r.Changebonusvalue);
    c("stat", r.Bonustype);
}

void columns(Columns& c, const CFriendEvolvData& r) {
    c("rank", r.Grade);
    for (std::size_t i = 0; i < 3; ++i) {
        const int since = i ? 4 : INT_MIN;  // older versions of the table have a single material
        const auto number = std::to_string(i + 1);
        c.since(since, "material" + number, r.MaterialCode[i]);
        c.since(since, "count" + number, r.MaterialValue[i]);
        c.since(4, "icon" + number, r.MatIconNum[i]);
    }
    c.since(4, "soldierType", r.MerType);
    c.since(4, "type", r.BattleType);
}

void columns(Columns& c, const CSoldierSellData& r) {
    c("rank", r.Grade);
    c("level", r.Level);
    c("gold", r.SellGold);
}

void columns(Columns& c, const SoldierTransData& r) {
    c("rank", r.MatGrade);
    c("percent", r.Per);
    c("material", r.MatCode);
    c("count", r.MatValue);
    c("gold", r.Gold);
}

void columns(Columns& c, const CWeaponData& r) {
    c("rank", r.Grade);
    c("gold", r.Gold);
}

MercenaryBonusStatus* GrowthTables::GetMercenaryBonusStatus(std::uint32_t rank, eMercenaryType type) const {
    return MemMerCenaryBonusStatusData.last([&](auto& row) { return row.MemRank == rank && row.MemType == type; });
}

MercenaryBonusStatus2* GrowthTables::GetMercenaryBonusStatus2(std::uint32_t rank, eMercenaryType type) const {
    return MemMerCenaryBonusStatusData2.last([&](auto& row) { return row.MemRank == rank && row.MemType == type; });
}

MercenaryEvolutionCost* GrowthTables::GetMercenaryEvolutionCost(eMercenaryPlusStarKind kind, std::uint32_t rank) const {
    return MemMerCenaryEvolutionCostData.last([&](auto& row) { return row.MemKind == kind && row.MemRank == rank; });
}
MercenaryEvolutionCost* GrowthTables::GetMercenaryEvolutionCost(eMercenaryPlusStarKind kind) const {
    return MemMerCenaryEvolutionCostData.last([&](auto& row) { return row.MemKind == kind; });
}

MercenaryLv* GrowthTables::GetMerLvData(std::int32_t level) const {
    return MemMerCenaryLvData.first([&](auto& row) { return row.MemLevel == static_cast<std::uint32_t>(level); });
}
std::uint32_t GrowthTables::GetMerCenaryLvData(std::int32_t level) const {
    const auto row = GetMerLvData(level);
    return row ? row->MemExp : 0;
}
std::uint32_t GrowthTables::GetTotalLowMerCenaryLvData(std::int32_t level) const {
    const auto row = GetMerLvData(level);
    return row ? row->MemTotalExp : 0;
}
int GrowthTables::GetNowLvMercenaryData_TotalExp_New(std::uint32_t totalExp) const {
    int level = 0;
    for (auto& row : MemMerCenaryLvData)
        if (row.MemTotalExp <= totalExp) level = std::max(level, static_cast<int>(row.MemLevel));
    return level;
}

const MercenaryExp* GrowthTables::GetMerExpData(std::int32_t level, std::uint32_t rank) const {
    if (!rank) return nullptr;
    const auto index = std::min<std::size_t>(rank, 6) - 1;
    const auto row = MemMerCenaryExpData.first(
        [&](auto& row) { return row.Ranks[index].MemLevel == static_cast<std::uint32_t>(level); });
    return row ? &row->Ranks[index] : nullptr;
}
std::uint32_t GrowthTables::GetMerCenaryExpData(std::int32_t level, std::uint32_t rank) const {
    const auto row = GetMerExpData(level, rank);
    return row ? row->MemExp : 0;
}
std::uint32_t GrowthTables::GetTotalLowMerCenaryExpData(std::int32_t level, std::uint32_t rank) const {
    const auto row = GetMerExpData(level, rank);
    return row ? row->MemTotalExp : 0;
}
int GrowthTables::GetNowLvMercenaryData_TotalExp(std::uint32_t totalExp, std::uint32_t rank) const {
    int level = 0;
    if (!rank) return level;
    for (auto& row : MemMerCenaryExpData) {
        const auto& exp = row.Ranks[std::min<std::size_t>(rank, 6) - 1];
        if (exp.MemTotalExp <= totalExp) level = std::max(level, static_cast<int>(exp.MemLevel));
    }
    return level;
}

CFormationBonus* GrowthTables::GetFormationBonus(int type) const {
    const auto line = static_cast<eFormationLineType>(type == 1 || type == 2 ? type : 0);
    return MemMerCenaryFormationVData.first([&](auto& row) { return row.LineType == line; });
}

CFriendEvolvData* GrowthTables::GetFriendEvolvData(std::uint32_t rank, eMercenaryBattleType merType,
                                                   eMercenaryType type) const {
    const auto find = [&](eMercenaryBattleType wanted) {
        return MemFriendEvolvData.first(
            [&](auto& row) { return row.Grade == rank && row.MerType == wanted && row.BattleType == type; });
    };
    const auto exact = find(merType);
    return exact ? exact : find(eMercenaryBattleType::eALL);
}

std::int32_t GrowthTables::GetSoldierSellGold(std::uint32_t rank, std::int32_t level) const {
    const auto row = MemSoldierSellData.first([&](auto& row) { return row.Grade == rank && row.Level == level; });
    return row ? row->SellGold : 0;
}

// Not called by the game

MercenaryEnchantCost* GrowthTables::GetMercenaryEnchantCost(std::uint32_t rank, std::int32_t enchant) const {
    return MemMerCenaryEnchantCostData.last(
        [&, level = enchant ? enchant : 1](auto& row) { return row.Rank == rank && row.Enchant == level; });
}

// An enchant level lasts from its own ExpMax to that of the next level. 10 is the highest.
int GrowthTables::GetEndEnchant(std::uint32_t rank, std::int32_t exp) const {
    const auto& rows = MemMerCenaryEnchantCostData;
    if (exp == 0) return 0;
    for (std::size_t i = 0; i < rows.size(); ++i) {
        const auto& row = rows[i];
        if (row.Rank != rank) continue;
        if (row.Enchant >= 10) {
            if (exp <= row.ExpMax) return row.Enchant;
        } else if (exp < row.ExpMax + (i + 1 < rows.size() ? rows[i + 1].Exp : 0)) {
            return row.Enchant == 1 && exp < row.Exp ? 0 : row.Enchant;
        }
    }
    return 10;
}

SoldierTransData* GrowthTables::GetSoldierTransData(std::int32_t materialRank) const {
    return MemSoldierTransData.first([&](auto& row) { return row.MatGrade == materialRank; });
}
