#pragma once
#include "data/store.h"

struct COther_GuildLevel {
    std::int32_t Level = 0;
    std::int32_t Exp = 0;     // leads from the previous level to this one
    std::int32_t Maxexp = 0;  // total experience for this level
};
void columns(Columns& c, const COther_GuildLevel& r);

// The price of raising a building to this level.
struct COther_GuildAgitUpgrade {
    std::int32_t Buildinglevel = 0;
    std::int32_t Upcost = 0;
};
void columns(Columns& c, const COther_GuildAgitUpgrade& r);

// A mail reward for each member who has checked in, once this many members have done so on the same day.
struct COther_GuildAddAttedanceReward {
    std::int32_t Cnt = 0;
    std::int32_t RewardCode = 0;
};
void columns(Columns& c, const COther_GuildAddAttedanceReward& r);

// The bonus of the refinery at one of its levels.
struct COther_GuildAddGallon {
    std::int32_t Level = 0;
    std::int32_t MaxExp = 0;  // gallons that must be made to fill the bar
    std::int32_t Addper = 0;  // bonus in percent
};
void columns(Columns& c, const COther_GuildAddGallon& r);

struct COther_GuildMaxMember {
    std::int32_t level = 0;  // of the castle
    std::int32_t MaxMember = 0;
};
void columns(Columns& c, const COther_GuildMaxMember& r);

// A skill of the altar.
struct COther_GuildSkillLevel {
    std::int32_t Index = 0;
    std::int32_t Code = 0;         // the passive skill that it gives to the player's soldiers
    std::int32_t UnlockLevel = 0;  // altar level
    std::int32_t Type = 0;         // only skills of type 0 have an effect
    std::int32_t Per = 0;          // not used
    std::array<std::int32_t, 2> Pos{};
    Localized<std::string_view> Name;
};
void columns(Columns& c, const COther_GuildSkillLevel& r);

// An offer of the guild's market, paid in gallons.
struct COther_GuildMarket {
    std::int32_t ShopIndex = 0;
    std::int32_t CostType = 0, CostValue = 0;
    // Type: kind of the goods. Value: their amount, code or lowest rank. ItemValue: how many there are.
    std::int32_t Type = 0, Value = 0, ItemValue = 0;
    std::int32_t UnlockLevel = 0;  // market level
    std::int32_t IconNum = 0;
    Localized<std::string_view> Name, Text;
};
void columns(Columns& c, const COther_GuildMarket& r);

// The reward for completing the guild's puzzle.
struct COther_PuzzleReward {
    std::int32_t Index = 0;
    std::int32_t RewardCode = 0;
    std::string_view Texture;
    Localized<std::string_view> Name;
};
void columns(Columns& c, const COther_PuzzleReward& r);

// A kind of building.
struct COther_GuildImage {
    std::int32_t Index = 0;
    std::int32_t Type = 0;
    std::vector<std::string_view> ImgName;  // by level; the last one also stands for all higher levels
    Localized<std::string_view> Text;
};
void columns(Columns& c, const COther_GuildImage& r);

struct GuildTables {
    GuildTables();
    FirstRow<&COther_GuildLevel::Level> MemGuildLevelData;
    FirstRow<&COther_GuildAgitUpgrade::Buildinglevel> MemGuildUpgradeData;
    AllRows<COther_GuildAddAttedanceReward> MemGuildAttendData;
    FirstRow<&COther_GuildAddGallon::Level> MemGuildBonusGallonData;
    FirstRow<&COther_GuildMaxMember::level> MemGuildMaxMemberData;
    AllRows<COther_GuildSkillLevel> MemGuildSkillData;
    AllRows<COther_GuildMarket> MemGuildMarketData;
    FirstRow<&COther_PuzzleReward::Index> MemGuildPuzzleData;
    FirstRow<&COther_GuildImage::Index> MemGuildBullingData;

    COther_GuildMarket* GetGuildMarketData(std::int32_t index) const;
    COther_GuildSkillLevel* GetGuildSkillData(std::int32_t index) const;
    // Returns one line for each offer that the level unlocks.
    std::string GetGuildMarketNextInfo(std::int32_t level) const;
};
