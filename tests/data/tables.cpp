#include "data/tables.h"

#include <gtest/gtest.h>

#include "data/formula.h"
#include "data/load.h"
#include "engine/log.h"

namespace {
// The stand-in game, read once. Whatever it has to complain about is a fault.
COtherXMLParser& game() {
    static const bool read = [] {
        Log::listen([](auto level, auto& text) {
            if (level != Log::Level::note) ADD_FAILURE() << text;
        });
        const bool whole = loadData(BUILD "/content");
        Log::listen({});
        CStringManager::GetInst().SelectLanguage(Common::eStringType::ja);
        return whole;
    }();
    EXPECT_TRUE(read);
    return COtherXMLParser::GetInst();
}
}

TEST(Tables, LookUps) {
    auto& tables = game();
    const auto leaf = tables.GetMercenaryData(1016);
    ASSERT_TRUE(leaf);
    EXPECT_EQ(leaf->MemName[Common::eStringType::ja], "リーフ");
    EXPECT_EQ(leaf->MemName[Common::eStringType::fr], "Leaf");
    EXPECT_EQ(tables.GetMercenaryData(-1), nullptr);
    EXPECT_EQ(tables.FindMercenaryNextCode(1014), 2);
    EXPECT_EQ(tables.FindMercenaryNextCode(1016), 1);
    EXPECT_EQ(tables.FindMercenaryNextCode(1017), 0);
    EXPECT_EQ(tables.FindMercenaryBeforeCode(1016), 1015);
    EXPECT_EQ(tables.FindMercenaryBeforeCode(1014), 0);
    EXPECT_EQ(tables.MemAttUnitList.size(), 6);

    EXPECT_EQ(tables.GetMercenaryEnchantCost(3, 0), tables.GetMercenaryEnchantCost(3, 1));
    EXPECT_EQ(tables.GetEndEnchant(2, 0), 0);
    EXPECT_EQ(tables.GetEndEnchant(2, 999999999), 10);
    EXPECT_EQ(tables.GetMerCenaryExpData(5, 7), tables.GetMerCenaryExpData(5, 6));
    EXPECT_EQ(tables.GetMerExpData(5, 0), nullptr);
    EXPECT_EQ(tables.GetNowLvMercenaryData_TotalExp_New(tables.GetTotalLowMerCenaryLvData(7)), 7);
    EXPECT_EQ(tables.GetNowLvMercenaryData_TotalExp_New(0), 0);
    EXPECT_EQ(tables.GetFormationBonus(5)->LineType, eFormationLineType::OffensiveV1);
    EXPECT_TRUE(tables.GetFriendEvolvData(4, eMercenaryBattleType::eAlly, eMercenaryType::Tanker));
    EXPECT_EQ(tables.GetSoldierSellGold(3, 99), 0);

    using enum Common::eItemType;
    for (auto stone : tables.GetMatrialItem(eMercenaryType::Tanker)) EXPECT_EQ(stone->Type, eFriendstone_T);
    EXPECT_TRUE(tables.GetBaseItem(10006)->IsRare());
    EXPECT_FALSE(tables.GetBaseItem(10005)->IsRare());
    EXPECT_EQ(tables.GetCollectionList(99).first, 0);
    EXPECT_EQ(tables.GetCollectionSoilderData(1016)->Type, 1);
}
