#include "data/guild_rules.h"

#include <gtest/gtest.h>

#include "data/load.h"
#include "data/tables.h"

using namespace GuildRules;

TEST(GuildRules, UpgradesReportWhatPreventsThem) {
    loadData(BUILD "/content");
    using enum Obstacle;
    const struct {
        int level, guild, fund;
        Obstacle obstacle;
    } cases[] = {{3, 5, buildingPrice(4), none},
                 {3, 5, buildingPrice(4) - 1, fund},
                 {5, 5, 100'000'000, guildLevel},
                 {15, 15, 0, lastLevel}};
    for (auto& one : cases) EXPECT_EQ(upgradeObstacle(one.level, one.guild, one.fund), one.obstacle) << one.level;

    const std::pair<int, int> slots[] = {{0, 0}, {1, 1}, {4, 1}, {5, 2}, {9, 2}, {10, 3}, {15, 4}, {99, 4}};
    for (auto& [level, open] : slots) EXPECT_EQ(openSkillSlots(level), open) << level;
    EXPECT_EQ(std::tuple(expToNextLevel(1), expToNextLevel(15), memberLimit(1), puzzlePrice(0), puzzlePrice(1)),
              std::tuple(200, 0, 20, 0, 10));
}

TEST(GuildRules, GallonsDependOnLevelAndExperience) {
    loadData(BUILD "/content");
    const auto& straw = *tables().GetMercenaryData(9013);
    const auto& sword = *tables().GetItemData(10004);
    EXPECT_EQ(gallonsOf({&straw}, {}), 3);
    EXPECT_EQ(gallonsOf({&straw, 13}, {}), 6) << "6.9 gallons must be rounded down";
    EXPECT_EQ(gallonsOf(sword, 10, 0, {}), 12);
    EXPECT_EQ(std::pair(bonusGallons(5, 1), bonusGallons(7, 1)), std::pair(2, 4))
        << "halves must be rounded to the even number";
    EXPECT_EQ(factoryRecipe(*tables().GetItemData(20006), 9), std::nullopt);
    EXPECT_EQ(factoryRecipe(*tables().GetItemData(20006), 10), Common::eRareItemType::eRareArmor);
    EXPECT_EQ(factoryRecipe(*tables().GetItemData(40016), 0), Common::eRareItemType::eSkillBook_7);
}

// A guild pays up to 2,100,000 gold for a level of a building, so it must get something for each.
TEST(GuildRules, EveryBuildingLevelHasABenefit) {
    loadData(BUILD "/content");
    for (int level = 2; level <= maxLevel; ++level) {
        const auto brings = [&](auto& rows) {
            return std::ranges::any_of(rows, [&](auto& row) { return row.UnlockLevel == level; });
        };
        EXPECT_GT(memberLimit(level), memberLimit(level - 1)) << level;
        EXPECT_TRUE(brings(tables().MemGuildMarketData)) << level;
        EXPECT_TRUE(brings(tables().MemGuildSkillData) || openSkillSlots(level) > openSkillSlots(level - 1)) << level;
        EXPECT_GT(bonusPercent(level) * refineryBarSize(level - 1), bonusPercent(level - 1) * refineryBarSize(level))
            << "a higher refinery must yield more gallons for the same experience: level " << level;
    }
}
