#include "data/tables.h"
#include "player/soldier_data_manager.h"

namespace {
// How a stat grows: its base value, its columns in the growth tables, and the share of their values that each enchant
// level and each level adds.
struct Stat {
    std::uint32_t MercenaryBase::*base;
    float MercenaryBonusStatus::*rate, MercenaryBonusStatus::*adventurerRate;
    float MercenaryBonusStatus2::*highRate, MercenaryBonusStatus2::*highAdventurerRate;  // above enchant level 30
    float enchantFactor, levelFactor;
};
constexpr Stat attack{&MercenaryBase::MemAttack,
                      &MercenaryBonusStatus::MemLevelAttack,
                      &MercenaryBonusStatus::MemAdventurerLevelAttack,
                      &MercenaryBonusStatus2::MemLevelAttack,
                      &MercenaryBonusStatus2::MemAdventurerLevelAttack,
                      0.5f,
                      0.5f};
constexpr Stat defence{&MercenaryBase::MemDefence,
                       &MercenaryBonusStatus::MemLevelDefence,
                       &MercenaryBonusStatus::MemAdventurerLevelDefence,
                       &MercenaryBonusStatus2::MemLevelDefence,
                       &MercenaryBonusStatus2::MemAdventurerLevelDefence,
                       0.2f,
                       0.2f};
constexpr Stat hp{&MercenaryBase::MemHp,
                  &MercenaryBonusStatus::MemLevelHp,
                  &MercenaryBonusStatus::MemAdventurerLevelHp,
                  &MercenaryBonusStatus2::MemLevelHp,
                  &MercenaryBonusStatus2::MemAdventurerLevelHp,
                  0.5f,
                  0.4f};

float rateOf(const Stat& stat, const MercenaryBase& soldier, std::uint32_t rank) {
    const auto* row = tables().GetMercenaryBonusStatus(rank, soldier.MemType);
    if (!row) return 0;
    return row->*(soldier.MemSoldierType == eMercenaryBattleType::eAdventurer ? stat.adventurerRate : stat.rate);
}

float highRateOf(const Stat& stat, const MercenaryBase& soldier, std::uint32_t rank) {
    const auto* row = tables().GetMercenaryBonusStatus2(rank, soldier.MemType);
    if (!row) return 0;
    return row->*(soldier.MemSoldierType == eMercenaryBattleType::eAdventurer ? stat.highAdventurerRate
                                                                              : stat.highRate);
}

// Enchant level 31 already adds the high rate twice.
float playerStat(const Stat& stat, const MercenaryBase& soldier, int enchant, int level, std::uint32_t rank) {
    const float rate = rateOf(stat, soldier, rank);
    const auto base = static_cast<float>(soldier.*stat.base);
    const float byLevel = rate * static_cast<float>(level - 1) * stat.levelFactor;
    if (enchant <= 30) return rate * static_cast<float>(enchant) * stat.enchantFactor + base + byLevel;
    return rate * 30 * stat.enchantFactor + base +
           highRateOf(stat, soldier, rank) * static_cast<float>(enchant - 29) * stat.enchantFactor + byLevel;
}

float monsterStat(const Stat& stat, const MercenaryBase& soldier, int enchant, int level) {
    const float rate = rateOf(stat, soldier, soldier.MemRank);
    return rate * static_cast<float>(enchant) + static_cast<float>(soldier.*stat.base) +
           rate * static_cast<float>(level - 1);
}

float soldierStat(const Stat& stat, const SoldierPtr& soldier, int enchant, int level, std::uint32_t rank) {
    return soldier ? playerStat(stat, *soldier->MemMercenaryBase, enchant, level, rank) : 0;
}
}

using Soldiers = CSoldierDataManager;

float Soldiers::GetSoldierAttack(std::int64_t serPK, int lv, int lv2, std::uint32_t rank) const {
    return soldierStat(attack, FindSoldierPKData(serPK), lv, lv2, rank);
}
float Soldiers::GetSoldierDefence(std::int64_t serPK, int lv, int lv2, std::uint32_t rank) const {
    return soldierStat(defence, FindSoldierPKData(serPK), lv, lv2, rank);
}
float Soldiers::GetSoldierMaxHp(std::int64_t serPK, int lv, int lv2, std::uint32_t rank) const {
    return soldierStat(hp, FindSoldierPKData(serPK), lv, lv2, rank);
}

float Soldiers::attackOf(const SoldierPtr& soldier, int lv, int lv2, std::uint32_t rank) {
    return soldierStat(attack, soldier, lv, lv2, rank);
}
float Soldiers::defenceOf(const SoldierPtr& soldier, int lv, int lv2, std::uint32_t rank) {
    return soldierStat(defence, soldier, lv, lv2, rank);
}
float Soldiers::hpOf(const SoldierPtr& soldier, int lv, int lv2, std::uint32_t rank) {
    return soldierStat(hp, soldier, lv, lv2, rank);
}

// A monster's attack grows with its level only, which counts twice; its other stats grow with both levels.
float Soldiers::GetSoldierAttack(const MercenaryBase& soldier, int lv, int lv2, bool Mons) {
    return Mons ? monsterStat(attack, soldier, lv2, lv2)
                : playerStat(attack, soldier, std::min(lv, 40), lv2, soldier.MemRank);
}
float Soldiers::GetSoldierDefence(const MercenaryBase& soldier, int lv, int lv2, bool Mons) {
    return Mons ? monsterStat(defence, soldier, lv, lv2) : playerStat(defence, soldier, lv, lv2, soldier.MemRank);
}
float Soldiers::GetSoldierMaxHp(const MercenaryBase& soldier, int lv, int lv2, bool Mons) {
    return Mons ? monsterStat(hp, soldier, lv, lv2) : playerStat(hp, soldier, lv, lv2, soldier.MemRank);
}
