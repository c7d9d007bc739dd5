#include "data/guild_rules.h"

#include <algorithm>
#include <cmath>

#include "data/formula.h"
#include "data/tables.h"

namespace GuildRules {
namespace {
constexpr int soldierGallons = 2716, itemGallons = 2717, refineryBonus = 2718,
              drawPrice = 2863;  // text ids

double evaluate(int formula, std::initializer_list<double> values) {
    return CAurelFunction::FunctionA(CStringManager::GetInst().rule(formula), values).value_or(0);
}
}

std::int32_t expToNextLevel(int guildLevel) {
    const auto* next = guildLevel < maxLevel ? tables().MemGuildLevelData.find(guildLevel + 1) : nullptr;
    return next ? next->Exp : 0;
}

Standing afterGain(Standing guild, std::int64_t exp) {
    exp += guild.exp;
    for (int needed; (needed = expToNextLevel(guild.level)) && exp >= needed; exp -= needed) ++guild.level;
    return {guild.level, expToNextLevel(guild.level) ? static_cast<std::int32_t>(exp) : 0};
}

int memberLimit(int castleLevel) {
    const auto* row = tables().MemGuildMaxMemberData.find(castleLevel);
    return row ? row->MaxMember : 0;
}

std::int32_t buildingPrice(int level) {
    const auto* row = level <= maxLevel ? tables().MemGuildUpgradeData.find(level) : nullptr;
    return row ? row->Upcost : 0;
}

Obstacle upgradeObstacle(int level, int guildLevel, std::int32_t fund) {
    if (level >= maxLevel) return Obstacle::lastLevel;
    if (fund < buildingPrice(level + 1)) return Obstacle::fund;
    return level < guildLevel ? Obstacle::none : Obstacle::guildLevel;
}

int openSkillSlots(int altarLevel) {
    return static_cast<int>(std::ranges::count_if(skillSlotLevels, [&](int level) { return level <= altarLevel; }));
}

// The 0 stands for the formula's letter c, which has no meaning.
int gallonsOf(const Growth::Soldier& soldier, Refinery refinery) {
    return static_cast<int>(
        evaluate(soldierGallons, {static_cast<double>(soldier.kind->MemRank), static_cast<double>(soldier.enchant), 0.,
                                  static_cast<double>(refinery.level), static_cast<double>(refinery.guildLevel),
                                  static_cast<double>(soldier.enchantExp)}));
}

int gallonsOf(const CItemData& kind, int enchant, std::int32_t exp, Refinery refinery) {
    return static_cast<int>(
        evaluate(itemGallons,
                 {static_cast<double>(kind.Grade), static_cast<double>(enchant), static_cast<double>(refinery.level),
                  static_cast<double>(refinery.guildLevel), static_cast<double>(exp)}));
}

std::int32_t refineryBarSize(int refineryLevel) {
    const auto* row = tables().MemGuildBonusGallonData.find(refineryLevel);
    return row ? row->MaxExp : 0;
}

int bonusPercent(int refineryLevel) {
    const auto* row = tables().MemGuildBonusGallonData.find(refineryLevel);
    return row ? row->Addper : 0;
}

int bonusGallons(int gallons, int refineryLevel) {
    const double percent = bonusPercent(refineryLevel);
    return static_cast<int>(std::nearbyint(evaluate(refineryBonus, {static_cast<double>(gallons), percent})));
}

std::int32_t puzzlePrice(int drawsToday) {
    return drawsToday < 1 ? 0 : static_cast<std::int32_t>(evaluate(drawPrice, {}));
}

std::optional<Common::eRareItemType> factoryRecipe(const CItemData& kind, int enchant) {
    constexpr std::uint32_t grade = 6;
    constexpr int minEnchant = 10;
    if (kind.Grade != grade) return {};
    if (kind.IsSkillBook()) return Common::eRareItemType::eSkillBook_7;
    if (!kind.IsEquip() || enchant < minEnchant) return {};
    return static_cast<Common::eRareItemType>(kind.Type);
}
}
