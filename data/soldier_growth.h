#pragma once
#include <algorithm>
#include <array>
#include <cstdint>
#include <span>

#include "data/growth_tables.h"

// Rules for improving soldiers. The client previews with them and the server applies them, so that both agree.
namespace Growth {

// The properties of a soldier that matter to these rules.
struct Soldier {
    const MercenaryBase* kind = nullptr;
    int enchant = 0;
    std::uint32_t enchantExp = 0;  // total, counted from +0
    int transcend = 0;
};

constexpr int baseEnchantCap = 30, maxTranscends = 5, maxMaterials = 5;
constexpr std::uint32_t combineRank = 4, awakenRank = 6;

constexpr int enchantCap(int transcend) { return baseEnchantCap + 2 * transcend; }
constexpr int levelCap(int playerLevel, int transcend) { return std::min(playerLevel, enchantCap(transcend)); }
constexpr bool atEnchantCap(const Soldier& soldier) { return soldier.enchant >= enchantCap(soldier.transcend); }

// Whether this is a straw soldier or a lantern, which only serve as material.
bool isFodder(const MercenaryBase& kind);

// The enchant level for a total of experience, and the progress towards the next one.
struct Progress {
    int level = 0;
    std::uint32_t exp = 0;     // within the level
    std::uint32_t needed = 0;  // to reach the next level; 0 at the end of the table
    float share() const { return needed ? static_cast<float>(exp) / static_cast<float>(needed) : 1; }
};
Progress progressOf(std::uint32_t totalExp, std::uint32_t rank);

// Enchanting. `factor` is the multiplier of the running event, or 1.
bool canBeMaterial(const MercenaryBase& material);
int materialExp(const Soldier& material, const MercenaryBase& target);  // without the multiplier of an event
// Returns the target's total experience after using these materials, limited to what its highest enchant level needs.
std::uint32_t enchantedExp(const Soldier& target, std::span<const Soldier> materials, float factor);
float enchantGold(std::uint32_t targetRank, std::size_t materials, float factor);  // rounded down when it is paid

// Evolving and awakening, which cost the same.
struct Stones {
    std::uint32_t code = 0;  // 0 for an empty slot
    int count = 0;
    int icon = 0;
};
std::array<Stones, 3> evolveStones(const MercenaryBase& kind);
std::uint32_t evolveGold(std::uint32_t rank);
bool mayEvolve(const Soldier& soldier);
bool mayAwaken(const Soldier& soldier);
bool isAwakeningMaterial(const Soldier& material, const Soldier& target);

// Transcending
bool mayTranscend(const Soldier& soldier);
bool isTranscendingMaterial(const Soldier& material, const Soldier& target);
std::uint32_t transcendGold(std::uint32_t rank);

// Combining
bool mayCombine(const MercenaryBase& kind);
std::uint32_t combineLight();  // the price in Aurel light

}
