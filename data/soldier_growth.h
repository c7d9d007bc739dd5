#pragma once
#include <algorithm>
#include <array>
#include <cstdint>
#include <span>

#include "data/growth_tables.h"

// How soldiers grow. The panels preview with these rules and the server applies them, so the two can't differ.
namespace Growth {

// As much of a soldier as the rules look at.
struct Soldier {
    const MercenaryBase* kind = nullptr;
    int enchant = 0;
    std::uint32_t enchantExp = 0;  // counted from +0
    int transcend = 0;
};

constexpr int baseEnchantCap = 30, mostTranscends = 5, mostMaterials = 5;
constexpr std::uint32_t combineRank = 4, awakenRank = 6;

constexpr int enchantCap(int transcend) { return baseEnchantCap + 2 * transcend; }
constexpr int levelCap(int playerLevel, int transcend) { return std::min(playerLevel, enchantCap(transcend)); }
constexpr bool atEnchantCap(const Soldier& soldier) { return soldier.enchant >= enchantCap(soldier.transcend); }

// Straw soldiers and lanterns, which are only there to be used up.
bool isFodder(const MercenaryBase& kind);

// Where a total of enchant experience stands.
struct Progress {
    int level = 0;
    std::uint32_t exp = 0;     // within the level
    std::uint32_t needed = 0;  // for the next one; 0 where the table ends
    float share() const { return needed ? static_cast<float>(exp) / static_cast<float>(needed) : 1; }
};
Progress progressOf(std::uint32_t totalExp, std::uint32_t rank);

// Enchanting. A factor is that of the running event, or 1.
bool mayFeed(const MercenaryBase& material);
int materialExp(const Soldier& material, const MercenaryBase& target);  // without an event
// The target's total experience after these materials. It ends where the target reaches its cap.
std::uint32_t enchantedExp(const Soldier& target, std::span<const Soldier> materials, float factor);
float enchantGold(std::uint32_t targetRank, std::size_t materials, float factor);  // its whole part is paid

// Evolving and awakening, which cost the same.
struct Stones {
    std::uint32_t code = 0;  // 0 in an empty slot
    int count = 0;
    int icon = 0;
};
std::array<Stones, 3> evolveStones(const MercenaryBase& kind);
std::uint32_t evolveGold(std::uint32_t rank);
bool mayEvolve(const Soldier& soldier);
bool mayAwaken(const Soldier& soldier);
bool awakens(const Soldier& material, const Soldier& target);

// Transcending.
bool mayTranscend(const Soldier& soldier);
bool transcends(const Soldier& material, const Soldier& target);
std::uint32_t transcendGold(std::uint32_t rank);

// Combining.
bool mayCombine(const MercenaryBase& kind);
std::uint32_t combineLight();

}
