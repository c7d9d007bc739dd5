#pragma once
#include <array>
#include <optional>

#include "data/item_tables.h"
#include "data/soldier_growth.h"

namespace Common {
enum eGuildPostion : std::int8_t { eNone, eMaster, eSubMaster };  // an ordinary member, who leads, who helps to
enum class eBuildingType { None, Castle, Market, Temple, Lab, Remains, Factory, Max };  // altar, refinery, puzzle
}

// What the guild's windows and the server agree on.
namespace GuildRules {
constexpr int mostLevel = 15;  // of a guild, and of each of its buildings
constexpr int mostSubMasters = 3;
constexpr int emblems = 40;
constexpr std::size_t mostApplications = 10;               // of one player
constexpr std::size_t longestName = 16, longestText = 80;  // in letters
constexpr std::int32_t foundingPrice = 100'000, leastDonation = 1'000;

std::int32_t expToRise(int guildLevel);  // within the level; 0: it is the last one
struct Standing {
    int level = 1;
    std::int32_t exp = 0;  // within the level
};
Standing risen(Standing guild, std::int64_t exp);  // by so much more
constexpr int goldForExp = 100;                    // what a member gives
constexpr int expOfCall = 50;                      // of each member who calls in, once a day
int memberLimit(int castleLevel);

// What the fund pays to raise any building to this level; 0: there is no such level.
std::int32_t buildingPrice(int level);
// Why a building can't be raised, the first reason that holds.
enum class Obstacle { none, lastLevel, fund, guildLevel };
Obstacle raising(int level, int guildLevel, std::int32_t fund);

// The altar's four places open with its level, one after the other.
inline constexpr std::array skillSlotLevels{1, 5, 10, 15};
int openSkillSlots(int altarLevel);

// The refinery turns soldiers and items into gallons. When its bar is full, the next lot brings a bonus and empties it.
constexpr int mostRefined = 5;  // soldiers at once, and as many items
struct Refinery {
    int level = 1, guildLevel = 1;
};
int gallonsOf(const Growth::Soldier& soldier, Refinery by);
int gallonsOf(const CItemData& kind, int enchant, std::int32_t exp, Refinery by);
std::int32_t fullBar(int refineryLevel);
int bonusPercent(int refineryLevel);
int bonusGallons(int gallons, int refineryLevel);
inline bool canRefine(const MercenaryBase& kind) { return Growth::mayFeed(kind); }

std::int32_t puzzlePrice(int drawsToday);  // in gallons; a day's first draw is free

// The recipe by which the factory makes something better of this; nothing: it can't.
std::optional<Common::eRareItemType> factoryRecipe(const CItemData& kind, int enchant);
}
