#include "data/siege_tables.h"

SiegeTables::SiegeTables() = default;

void columns(Columns& c, const CSiegeInfoData& r) {
    c("level", r.UserLevel);
    c("gateHp", r.GateHp);
    c("gateDefence", r.GateDef);
    c("attackers", r.AttackWeaponCnt);
    c("defenders", r.DefenceWeaponCnt);
    c("attackLimit", r.AttackWeaponLimit);
    c("defenceLimit", r.DefenceWeaponLimit);
    c("searchGold", r.ReSerchGold);
}

void columns(Columns& c, const CSiegeTimeData& r) {
    c("time", r.Time);
    c("sieges", r.SiegeCnt);
}

void columns(Columns& c, const CSiegeRating_Point& r) {
    c("min", r.MinValue);
    c("max", r.MaxValue);
    c("plus", r.PlusScore);
    c("minus", r.MinusScore);
}

void columns(Columns& c, const CSiegeRank_Degred& r) {
    c("tier", r.Index);
    c("name", r.RankName);
    c("icon", r.IconNum);
    c("minPoints", r.MinPoint);
    c("maxPoints", r.MaxPoint);
    c("cash", r.RewardCash);
    c("trophies", r.RewardTrophy);
    c("minRank", r.MinRank);
    c("maxRank", r.MaxRank);
    c("start", r.InitPoint);
    c("reset", r.ResetPoint);
}

void columns(Columns& c, const CRank_List& r) {
    c("icon", r.IconNum);
    c("text1", r.Text1);
    c("text2", r.Text2);
    c("name", r.Name);
}

void columns(Columns& c, const CTowerRacipeData& r) {
    c("type", r.Type);
    for (int rank = 1; auto& recipe : r.Racipe) {
        const auto which = std::to_string(rank++);
        c("stoneA" + which, recipe.MaterialCode[0]);
        c("countA" + which, recipe.MaterialValue[0]);
        c("stoneB" + which, recipe.MaterialCode[1]);
        c("countB" + which, recipe.MaterialValue[1]);
        c("gold" + which, recipe.GoldValue);
    }
}

bool finishRow(CTowerRacipeData& r) {
    r.Key = static_cast<std::uint32_t>(r.Type / 10 * 10);
    for (int rank = 1; auto& recipe : r.Racipe) recipe.RankNumber = rank++;
    return true;
}

std::int32_t SiegeTables::GetSiegeInfo_AttackWeapon(std::int32_t count) const {
    const auto row = MemSiegeInfoData.first([&](auto& row) { return row.AttackWeaponCnt == count; });
    return row ? row->UserLevel : -1;
}

std::int32_t SiegeTables::GetSiegeInfo_DeffenceWeapon(std::int32_t count) const {
    const auto row = MemSiegeInfoData.first([&](auto& row) { return row.DefenceWeaponCnt == count; });
    return row ? row->UserLevel : -1;
}

CSiegeRank_Degred* SiegeTables::GetSiegeTierData(std::int64_t score, std::int32_t rank) const {
    return MemSiegeRank_DegredList.first([&](auto& tier) {
        return tier.MinPoint <= score && score <= tier.MaxPoint &&
               (!tier.MinRank || (tier.MinRank <= rank && rank <= tier.MaxRank));
    });
}

CSiegeUnitRacipe* SiegeTables::GetTownUnitRacipeData(std::uint32_t code) const {
    const auto kind = MemTowerRacipe.find(code / 10 * 10);
    const auto rank = code % 10;
    return kind && rank >= 1 && rank <= kind->Racipe.size() ? &kind->Racipe[rank - 1] : nullptr;
}

std::int32_t SiegeTables::GetTownUnitRacipeID(std::uint32_t code) const {
    const auto kind = MemTowerRacipe.find(code / 10 * 10);
    return kind ? kind->Type : -1;
}
