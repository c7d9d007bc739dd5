#pragma once
#include <array>
#include <optional>

#include "data/item_tables.h"
#include "data/soldier_growth.h"

namespace Common {
enum eGuildPostion : std::int8_t { eNone, eMaster, eSubMaster };  // ordinary member, master, sub-master
// The screens call Temple the altar, Lab the refinery, and Remains the puzzle.
enum class eBuildingType { None, Castle, Market, Temple, Lab, Remains, Factory, Max };
}

// Guild rules, shared by the client and the server.
namespace GuildRules {
constexpr int maxLevel = 15;  // of a guild and of each of its buildings
constexpr int maxSubMasters = 3;
constexpr int emblems = 40;
constexpr std::size_t maxApplications = 10;                    // per player
constexpr std::size_t maxNameLength = 16, maxTextLength = 80;  // in characters
constexpr std::int32_t foundingPrice = 100'000, minDonation = 1'000;

std::int32_t expToNextLevel(int guildLevel);  // experience from this level to the next; 0 at the last level
struct Standing {
    int level = 1;
    std::int32_t exp = 0;  // within the level
};
Standing afterGain(Standing guild, std::int64_t exp);  // returns the standing after a gain of `exp`
constexpr int goldForExp = 100;                        // gold that a member donates for one point of experience
constexpr int checkInExp = 50;                         // for each member's daily check-in
int memberLimit(int castleLevel);

// The price of raising a building to this level, paid from the guild's fund; 0 if there is no such level.
std::int32_t buildingPrice(int level);
// Why a building can't be upgraded; if several reasons apply, the first of them.
enum class Obstacle { none, lastLevel, fund, guildLevel };
Obstacle upgradeObstacle(int level, int guildLevel, std::int32_t fund);

// The altar levels at which its four skill slots open.
inline constexpr std::array skillSlotLevels{1, 5, 10, 15};
int openSkillSlots(int altarLevel);

// The refinery turns soldiers and items into gallons. Once its bar is full, the next batch brings a bonus and empties
// it.
constexpr int maxRefined = 5;  // soldiers per batch, and the same number of items
struct Refinery {
    int level = 1, guildLevel = 1;
};
int gallonsOf(const Growth::Soldier& soldier, Refinery refinery);
int gallonsOf(const CItemData& kind, int enchant, std::int32_t exp, Refinery refinery);
std::int32_t refineryBarSize(int refineryLevel);
int bonusPercent(int refineryLevel);
int bonusGallons(int gallons, int refineryLevel);
inline bool canRefine(const MercenaryBase& kind) { return Growth::canBeMaterial(kind); }

std::int32_t puzzlePrice(int drawsToday);  // in gallons; the first draw of a day is free

// Returns the factory's recipe for a better item made from this one, or nothing if there is none.
std::optional<Common::eRareItemType> factoryRecipe(const CItemData& kind, int enchant);
}
