#include "data/soldier_growth.h"

#include <algorithm>

#include "data/formula.h"
#include "data/tables.h"

namespace Growth {
namespace {
constexpr int otherTypeFormula = 3026, sameTypeFormula = 3027;  // text ids of the formulas

std::uint32_t growthCost(const MercenaryEvolutionCost* row) { return row ? row->MemExpense : 0; }
std::uint32_t growthCost(eMercenaryPlusStarKind kind, std::uint32_t rank) {
    return growthCost(tables().GetMercenaryEvolutionCost(kind, rank));
}

}

bool isFodder(const MercenaryBase& kind) {
    return kind.MemSoldierType == eMercenaryBattleType::eExpAlly ||
           kind.MemSoldierType == eMercenaryBattleType::eTranAlly;
}

Progress progressOf(std::uint32_t totalExp, std::uint32_t rank) {
    const int level = tables().GetNowLvMercenaryData_TotalExp(totalExp, rank);
    return {level, totalExp - tables().GetTotalLowMerCenaryExpData(level, rank),
            tables().GetMerCenaryExpData(level + 1, rank)};
}

bool canBeMaterial(const MercenaryBase& material) { return material.MemSoldierType != eMercenaryBattleType::eTranAlly; }

int materialExp(const Soldier& material, const MercenaryBase& target) {
    const auto& kind = *material.kind;
    const auto formula =
        CStringManager::GetInst().rule(kind.MemType == target.MemType ? sameTypeFormula : otherTypeFormula);
    const auto exp =
        CAurelFunction::FunctionA(formula, {static_cast<double>(kind.MemMaterialValue),
                                            static_cast<double>(material.enchant), static_cast<double>(kind.MemRank)});
    return static_cast<int>(exp.value_or(0));
}

std::uint32_t enchantedExp(const Soldier& target, std::span<const Soldier> materials, float factor) {
    float sum = 0;
    for (const auto& material : materials) sum += factor * static_cast<float>(materialExp(material, *target.kind));
    const auto total = static_cast<std::uint32_t>(sum + static_cast<float>(target.enchantExp));
    const auto maxExp = tables().GetTotalLowMerCenaryExpData(enchantCap(target.transcend), target.kind->MemRank);
    return maxExp ? std::min(total, maxExp) : total;
}

float enchantGold(std::uint32_t targetRank, std::size_t materials, float factor) {
    const auto costPerMaterial =
        static_cast<float>(growthCost(eMercenaryPlusStarKind::Reinfocement, targetRank)) * factor;
    float sum = 0;
    for (std::size_t i = 0; i < materials; ++i) sum += costPerMaterial;
    return sum;
}

std::array<Stones, 3> evolveStones(const MercenaryBase& kind) {
    std::array<Stones, 3> stones;
    if (const auto* row = tables().GetFriendEvolvData(kind.MemRank, kind.MemSoldierType, kind.MemType))
        for (std::size_t i = 0; i < stones.size(); ++i)
            if (row->MaterialCode[i]) stones[i] = {row->MaterialCode[i], row->MaterialValue[i], row->MatIconNum[i]};
    return stones;
}

std::uint32_t evolveGold(std::uint32_t rank) { return growthCost(eMercenaryPlusStarKind::Evolution, rank); }

bool mayEvolve(const Soldier& soldier) {
    const auto& kind = *soldier.kind;
    return !isFodder(kind) && soldier.enchant >= baseEnchantCap && kind.MemRank < awakenRank && kind.MemNextCode;
}

bool mayAwaken(const Soldier& soldier) { return soldier.kind->MemRank == awakenRank && soldier.kind->MemNextCode; }

bool isAwakeningMaterial(const Soldier& material, const Soldier& target) {
    return material.kind->MemCode == target.kind->MemCode && material.enchant >= enchantCap(maxTranscends);
}

bool mayTranscend(const Soldier& soldier) {
    return soldier.transcend < maxTranscends && atEnchantCap(soldier) && soldier.enchant != enchantCap(maxTranscends);
}

bool isTranscendingMaterial(const Soldier& material, const Soldier& target) {
    const auto &materialKind = *material.kind, &targetKind = *target.kind;
    if (material.transcend != 0 || materialKind.MemRank != targetKind.MemRank) return false;
    return materialKind.MemEName == targetKind.MemEName ||
           (materialKind.MemSoldierType == eMercenaryBattleType::eTranAlly &&
            targetKind.MemSoldierType != eMercenaryBattleType::eAdventurer);
}

std::uint32_t transcendGold(std::uint32_t rank) { return growthCost(eMercenaryPlusStarKind::Transcendence, rank); }

bool mayCombine(const MercenaryBase& kind) { return kind.MemRank == combineRank && !isFodder(kind); }

std::uint32_t combineLight() { return growthCost(tables().GetMercenaryEvolutionCost(eMercenaryPlusStarKind::Combine)); }

}
