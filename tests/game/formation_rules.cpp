// The stats of soldiers and formation boards, and how soldiers are placed, sorted and chosen automatically.
#include "features/formation/formation_rules.h"

#include "data/tables.h"
#include "features/formation/auto_fomation_mgr.h"
#include "features/formation/board_texts.h"
#include "player/soldier_order.h"
#include "player/town_unit_manager.h"
#include "tests/game/new_device.h"

using namespace FormationRules;
using enum Common::eFormationSlot;
using testing::ElementsAre;

namespace {
struct Lineup : NewDevice {
    CAutoFomationMgr chooser;
    std::vector<SoldierPtr> list;

    // Gives the player these soldiers. Their keys count from 1.
    void addSoldiers(std::initializer_list<std::uint32_t> codes) {
        for (auto code : codes) {
            roster().InputData(std::ssize(list) + 1, code, false, 1, false, 0);
            list.push_back(roster().FindSoldierPKData(std::ssize(list) + 1));
        }
    }
};
}

TEST_F(Lineup, StatsGrowWithBothLevels) {
    using S = CSoldierDataManager;
    const auto& low = *tables().GetMercenaryBonusStatus(4, eMercenaryType::Dealer);
    const auto& high = *tables().GetMercenaryBonusStatus2(4, eMercenaryType::Dealer);
    MercenaryBase ally;
    ally.MemRank = 4;
    ally.MemHp = ally.MemAttack = ally.MemDefence = 100;
    const auto hero = ally;
    ally.MemSoldierType = eMercenaryBattleType::eAlly;
    const std::pair<float, float> cases[] = {
        {S::GetSoldierAttack(ally, 30, 1, false), 100 + 15 * low.MemLevelAttack},
        {S::GetSoldierAttack(ally, 31, 1, false), 100 + 15 * low.MemLevelAttack + high.MemLevelAttack},
        {S::GetSoldierAttack(ally, 45, 1, false), 100 + 15 * low.MemLevelAttack + 5.5f * high.MemLevelAttack},
        {S::GetSoldierDefence(ally, 45, 1, false), 100 + 6 * low.MemLevelDefence + 3.2f * high.MemLevelDefence},
        {S::GetSoldierDefence(ally, 10, 3, false), 100 + 2.4f * low.MemLevelDefence},
        {S::GetSoldierMaxHp(ally, 10, 3, false), 100 + 5.8f * low.MemLevelHp},
        {S::GetSoldierMaxHp(hero, 10, 0, false), 100 + 4.6f * low.MemAdventurerLevelHp},
        {S::GetSoldierAttack(ally, 45, 3, true), 100 + 5 * low.MemLevelAttack},
        {S::GetSoldierDefence(ally, 45, 3, true), 100 + 47 * low.MemLevelDefence},
    };
    for (int i = 0; auto [actual, expected] : cases) EXPECT_NEAR(actual, expected, 0.01) << "case " << i++;

    addSoldiers({1014});  // the overload that takes a key has no maximum enchant level
    EXPECT_GT(roster().GetSoldierAttack(1, 45, 1, 4), roster().GetSoldierAttack(1, 40, 1, 4));
}

TEST_F(Lineup, BoardBonusesGrowInSteps) {
    const auto bonusText = [](Common::eFormationTab board, int level) {
        std::string all;
        for (auto& bonus : BoardTexts::bonuses(board, level)) all += fmt::format("{} {}; ", bonus.type, bonus.value);
        return all;
    };
    using enum Common::eFormationTab;
    EXPECT_EQ(bonusText(Defence, 1), "Def 13; Def 4; Hp 3; Def 5; ");
    EXPECT_EQ(bonusText(Defence, 5), "Def 18.2; Def 5; Hp 5; Def 5; ");
    EXPECT_EQ(bonusText(Average, 6), "AttDef 6; Hp 4; Acc 5; AttDef 6; ");
    EXPECT_THAT(roster().GetMainFormationBonus(Defence, 2), ElementsAre(0, 0, 0, 14.3f, 0, 0, 0, 0, 0, 0, 0));
    EXPECT_EQ(BoardTexts::GetOptionName("att"), "");
}

TEST_F(Lineup, SoldiersCanOnlyBePutWhereTheyAreAllowed) {
    addSoldiers({1014, 1024, 1033, 1044, 1054, 1063, 1015});  // the last one has the first one's name
    constexpr Formation four{-1, 1, 2, 0, 3, 4}, five{-1, 1, 2, 0, 3, 4, 5};
    const struct {
        Formation before;
        Selection selection;
        int place;
        Formation after;
    } cases[] = {
        {four, {.listed = 6}, 8, {-1, 1, 2, 0, 3, 4, 0, 0, 6}},
        {four, {.listed = 6}, 1, {-1, 6, 2, 0, 3, 4}},
        {four, {.listed = 6}, 0, {6, 1, 2, -1, 3, 4}},  // the friend moves out of the way
        {five, {.listed = 6}, 0, five},
        {five, {.listed = 6}, 3, five},
        {five, {.listed = 6}, 6, {-1, 1, 2, 0, 3, 4, 6}},
        {four, {.listed = 7}, 3, four},
        {five, {.listed = 7}, 2, five},
        {five, {.listed = 7}, 1, {-1, 7, 2, 0, 3, 4, 5}},
        {five, {.place = 1}, 0, {1, -1, 2, 0, 3, 4, 5}},
        {five, {.place = 0}, 3, {0, 1, 2, -1, 3, 4, 5}},
        {five, {.place = 1}, 1, five},
        {five, {}, 1, five},
    };
    for (auto& one : cases) {
        auto formation = one.before;
        EXPECT_EQ(moveSelection(formation, 5, one.selection, one.place), one.after != one.before);
        EXPECT_EQ(formation, one.after);
    }
    EXPECT_EQ(ChackState(five, 9, {.listed = 6}), Common::eFormationState::Select);
}

TEST_F(Lineup, FullLinesNeedThreeSoldiers) {
    EXPECT_EQ(fullLines({1, 2, 3, 0, 4, 0, 0, 5, 0}).kinds, 0b011);  // a row and a column
    EXPECT_EQ(fullLines({1, 0, 2, 0, 3, 0, 4, 0, 5}).places, 0b101'010'101);
    EXPECT_EQ(fullLines({-1, 2, 3}).kinds, 0);  // a friend's soldier doesn't count
}

TEST_F(Lineup, ListsBeginWithTheSoldiersInTheFormation) {
    addSoldiers({1024, 1014, 1014, 1033, 2081});
    list[3]->MemLevel = 2;
    list[4]->MemBurningHP = 0;
    roster().SetFormation(ArenaAtt, {5});
    const auto sorted = [](SoldierOrder order) {
        std::vector<std::int64_t> keys{1, 2, 3, 4, 5};
        std::ranges::sort(keys, order, [](auto key) { return roster().FindSoldierPKData(key); });
        return keys;
    };
    EXPECT_THAT(sorted({ArenaAtt}), ElementsAre(5, 3, 2, 1, 4));
    EXPECT_THAT(sorted({.first = Dungeon, .enchantFirst = true}), ElementsAre(4, 3, 2, 1, 5));
    EXPECT_THAT(sorted({.first = ArenaAtt, .fallenLast = true}), ElementsAre(3, 2, 1, 4, 5));
}

TEST_F(Lineup, RolesAreRankedForEachKindOfPlace) {
    using namespace Common;
    const auto all = [](auto compare) {  // all pairs of dealer, tanker, supporter, balance
        std::string signs;
        for (int i = 0; i < 16; ++i) signs += "-0+"[compare(eMercenaryType(i / 4), eMercenaryType(i % 4)) + 1];
        return signs;
    };
    EXPECT_EQ(all(CSoldierFomationSort_TypeAttack), "0+++-0---+0--++0");
    EXPECT_EQ(all(CSoldierFomationSort_TypeBalance), "000-----000-++++");
    EXPECT_EQ(all(CSoldierFomationSort_TypeDefence), "----++++0-0-0-+0");
    EXPECT_EQ(all(CSoldierFomationSort_TypeSupport), "----00--++++0+-0");
}

TEST_F(Lineup, AutomaticFormationRotatesThroughThreePatterns) {
    EXPECT_EQ(chooser.FomationSetting(list), Formation{});
    chooser.MemSelectIndex = 0;
    // A tanker, a supporter, two dealers, a balanced soldier, a duplicate, and a lantern, which is only material
    addSoldiers({1054, 1044, 1014, 1024, 1074, 1014, 9026});
    EXPECT_EQ(chooser.DungeonFomationSetting(list), (Formation{-1, 1, 0, 0, 2, 0, 4, 6, 5}));
    EXPECT_EQ(chooser.FomationSetting(list), (Formation{5, 1, 4, 0, 2, 0, 0, 6, 0}));
    list[2]->MemLevel2 = 9;  // now stronger than its duplicate
    list[0]->MemBurningHP = 0;
    EXPECT_EQ(chooser.BurningCrusadeFomationSetting(list), (Formation{-1, 5, 0, 2, 3, 0, 0, 4, 0}));
    addSoldiers({1036});  // a higher rank counts more than the role
    EXPECT_EQ(chooser.DungeonFomationSetting(list)[1], 8);
}

TEST_F(Lineup, LanternsAreNeitherPlacedNorCounted) {
    addSoldiers({1054, 1044, 9026, 9026, 9026});
    chooser.MemSelectIndex = 1;
    EXPECT_EQ(chooser.DungeonFomationSetting(list), (Formation{-1, 1, 0, 0, 0, 0, 0, 2}))
        << "the soldiers must get the places for a team of two: lanterns don't count";
    EXPECT_EQ(chooser.VevuveFomationSetting(list), (Formation{1, 2}));
}

TEST_F(Lineup, SoldiersWithTheHighestDefenceStandInFront) {
    addSoldiers({1014, 1024, 1054, 1074, 1153, 1044, 1054});
    ownItems().AddNewEquipItem({.ItemPk = 50, .OptionTwo = 0, .OptionTwoValue = 500}, 6, 1, false);  // option 0: attack
    EXPECT_EQ(chooser.VevuveFomationSetting(list), (Formation{7, 5, 4, 6, 2, 1}));
}

// At this level, the first four kinds of siege engines are available. Kinds 1 and 2 attack any soldier, 3 and 4 prefer
// certain targets, and 4 may only be placed once.
TEST_F(Lineup, SiegeSlotsGetTheBestAllowedEngines) {
    auto& town = CTownUnitManager::GetInst();
    player().Level = tables().MemSiegeInfoData.first([](auto& row) { return row.DefenceWeaponLimit == 4; })->UserLevel;
    town.SetDefUnitList(std::vector<SSiegeDefWeapon>{{.siegedefweapon_code = 4, .advance = 2},
                                                     {.siegedefweapon_code = 6, .advance = 3}});
    chooser.DefenceUnitFormationSetting();
    EXPECT_THAT(town.GetDefUnitSlot, ElementsAre(1, 4, 1, 3));
    town.DestroyInst();
}
