#include "data/tables.h"

#include <gmock/gmock.h>

#include "data/effect_data_manager.h"
#include "data/formation_data.h"
#include "data/trigger_data_manager.h"
#include "engine/assets.h"
#include "tests/data/samples.h"
#include "tests/fuzz.h"

using testing::ElementsAre;
using testing::HasSubstr;

namespace {
// Runs the loader with a bundle that contains only these tables.
float loadOnly(const std::map<std::string, std::string>& files) {
    CLoadAssetbundle_XLS::readAsset = [files](auto&, auto& name) {
        return files.contains(name) ? std::optional(files.at(name)) : std::nullopt;
    };
    return CLoadAssetbundle_XLS::Load();
}

// A sequence with three steps: Start in slot 1, End in slot 0, Zoom in slot 2.
const Bytes triggers = Bytes()
                           .numbers({1, 7, 3})
                           .numbers({1, 0})
                           .real(0.5)
                           .real(2)
                           .numbers({0, 7})
                           .real(9)
                           .numbers({2, 1})
                           .real(1)
                           .number(4)
                           .real(1.5)
                           .real(10)
                           .real(20)
                           .real(3);
}

TEST(Tables, LookUpsFindTheirRows) {
    auto& tables = loadGame();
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
    EXPECT_EQ(tables.GetEndEnchant(2, tables.GetMercenaryEnchantCost(2, 5)->ExpMax), 5);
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
    EXPECT_EQ(tables.GetCollectionList(99).first, 0);
    EXPECT_EQ(tables.GetCollectionSoilderData(1016)->Type, 1);
}

TEST(Tables, TheDataVersionDecidesWhatIsRead) {
    auto& tables = loadGame();
    const auto healings = tables.MemBCHPAurelCountList.size();
    const Bytes one = Bytes().numbers({5, 1, 1, 99});
    EXPECT_EQ(loadOnly({{"PasSkillData", Bytes().numbers({4, 0})}, {"bchpaurelcount", one}}), 0.8f);
    EXPECT_EQ(tables.MemBCHPAurelCountList.size(), healings);
    loadOnly({{"PasSkillData", Bytes().numbers({5, 0})}, {"bchpaurelcount", one}});
    EXPECT_EQ(tables.MemBCHPAurelCountList.size(), 1);
    EXPECT_FALSE(tables.MemPlayerExpData.empty());  // a table that is missing from the bundle keeps its rows

    const LoggedProblems problems;
    EXPECT_EQ(loadOnly({}), -1);
    loadOnly({{"playerexp", Bytes().numbers({5, 3, 1, 10, 10, 5, 1, 20, 30, 5, 2})}});
    EXPECT_THAT(problems, ElementsAre(HasSubstr("ERROR"), "table playerexp, row 3: the data ends too early",
                                      HasSubstr("table playerexp, row 2: ignored")));
    EXPECT_EQ(tables.GetPlayerExpData(1), 10);
    EXPECT_EQ(tables.GetPlayerExpData(2), 0);
}

TEST(Tables, EnemiesWithInvalidPlacesAreSkipped) {
    auto& tables = loadGame();
    EXPECT_EQ(tables.HighestPartMap(1), 6);
    EXPECT_EQ(tables.HighestPartMap(2), 4);

    Bytes bytes = Bytes().numbers({5, 8});
    for (auto [stage, wave, place, monster] : {std::array{9, 1, 0, 1},
                                               {10, 1, 0, 1},
                                               {10, 1, 0, 2},
                                               {10, 2, 11, 1},
                                               {10, 2, 12, 1},
                                               {10, 0, 0, 1},
                                               {10, 4, 0, 1},
                                               {10, 3, 4, 3}})
        bytes.numbers({stage, wave, place, monster}).append(14 * 4, '\0');
    tables.MemServerDungeonData.load(bytes);
    EXPECT_TRUE(tables.GetDungeonData(9).empty());
    EXPECT_EQ(tables.GetDungeonData(0)[0]->MemNextID, 1101001);
    EXPECT_EQ(tables.GetDungeonWaveCount(11), -1);
    EXPECT_THAT(tables.GetDungeonMonster(10), ElementsAre(1, 2, 3));

    const LoggedProblems problems;
    CFormationData::GetInst().SetFormation();
    EXPECT_EQ(problems.size(), 3);
    const auto& waves = CFormationData::GetInst().MemFormation[10];
    ASSERT_EQ(waves.size(), 3);
    EXPECT_EQ(waves[0][0]->MonsterID, 2);
    EXPECT_EQ(waves[0][0]->MapPos, 1);
    EXPECT_EQ(waves[2][4]->MapPos, 6);
    EXPECT_FALSE(waves[2][0]);
}

TEST(Tables, TheShopOffersWhatFitsEventLevelAndStage) {
    auto& tables = loadGame();
    const auto offered = [&](int tab, unsigned event, bool goldenWeek, unsigned offer) {
        return std::ranges::count(tables.GetShopData(tab, event, goldenWeek), offer, &ShopOffer::StoreIndex);
    };
    EXPECT_TRUE(offered(4, 1, false, 11001) && !offered(4, 1, false, 19000));
    EXPECT_TRUE(offered(4, 2, false, 11001) == 1 && offered(4, 2, false, 19000));
    EXPECT_TRUE(!offered(10, 1, false, 100003) && offered(10, 1, true, 100003));
    EXPECT_TRUE(tables.GetShopData(99, 1, true).empty());
    EXPECT_EQ(tables.GetShopData_byCode(12000)->CostText, "¥120");

    EXPECT_EQ(tables.GetPremiumData(25)[0]->UserLevel, 20);
    EXPECT_TRUE(tables.GetPremiumData(5).empty());
    EXPECT_TRUE(tables.CheckPremiumData(20) && !tables.CheckPremiumData(25));
    EXPECT_EQ(tables.GetPremiumData(1206010u)[0]->StoreIndex, 10000022);
    EXPECT_FALSE(tables.CheckPremiumData(1101001u));
    EXPECT_EQ(tables.GetPremiumData(0u)[0], &tables.MemShopPremiumData[0]);

    Bytes packs = Bytes().numbers({5, 3});
    for (const int pack : {2, 2, 1}) packs.numbers({pack, 0, 0, 0, 7, 0, 1}).text("").text("");
    tables.MemCaratPackData.load(packs);
    EXPECT_THAT(tables.MemCaratPackData.keys(), ElementsAre(2, 1));
    EXPECT_EQ(tables.MemCaratPackData.group(2).size(), 1);
}

TEST(Tables, RowsOutsideTheirArraysAreReported) {
    const auto tables = std::make_unique<COtherXMLParser>();
    auto faults = tables->MemVipData.load(Bytes().numbers({5, 5, 2, 3, 10, 25, 0, 1, 0, 0, 1, 2, 11, 1, 2, 3, 20}));
    EXPECT_EQ(faults.size(), 3);
    EXPECT_EQ(tables->GetVipOtherData(Common::eVipContents::eArenaReset, 3)->Value, 20);
    EXPECT_FALSE(tables->GetVipOtherData(Common::eVipContents::eArenaReset, 11));

    Bytes days = Bytes().numbers({5, 2, 1, 6});
    for (int day = 1; day <= 6; ++day) days.numbers({day, 0, 24});
    days.numbers({40, 0, 0, 0}).numbers({1, 1, 7, 0, 24, 41, 0, 0, 0});
    EXPECT_EQ(tables->MemDailyDungeon.load(days).size(), 1);
    EXPECT_THAT(tables->MemDailyDungeon[0].eDay, ElementsAre(1, 2, 3, 4, 5));
    EXPECT_THAT(tables->MemDailyDungeon[1].eDay, ElementsAre(7, 0, 0, 0, 0));
    EXPECT_EQ(tables->MemDailyDungeon[1].MapID, 41);

    // An error names its row in the file, regardless of rows dropped before it.
    faults = tables->MemNaviData.load(Bytes().numbers({5, 3, 0, 1, 4, 1, 4, 2}));
    ASSERT_EQ(faults.size(), 1);
    EXPECT_EQ(faults[0].row, 3);
}

TEST(Tables, EachArenaRankBelongsToARange) {
    auto& tables = loadGame();
    tables.MemArenaData.load(Bytes().numbers({4, 0}));
    EXPECT_FALSE(tables.GetArenaData(1) || tables.GetRankReward(1));
    tables.MemArenaData.load(Bytes().numbers({4, 4, 1, 0, 0, 0, 6, 0, 0, 0, 11, 0, 0, 0, 21, 0, 0, 9}));
    const struct {
        int rank, band, reward;
        std::string text;
    } cases[] = {{0, 21, 1, "0."},
                 {3, 1, 6, "3."},
                 {6, 6, 6, "2. ~ 6."},
                 {15, 11, 21, "12. ~ 21."},
                 {22, 21, 21, GetString(419)}};
    for (auto& [rank, band, reward, text] : cases) {
        EXPECT_EQ(tables.GetArenaData(rank)->Rank, band) << rank;
        EXPECT_EQ(tables.GetRankReward(rank)->Rank, reward) << rank;
        EXPECT_EQ(tables.GetRankStringData(rank), text);
    }
    EXPECT_EQ(tables.GetArenaData(99)->Honor, 9);
}

TEST(Tables, GuildAndSiegeLookUpsFindTheirRows) {
    auto& tables = loadGame();
    EXPECT_EQ(tables.GetGuildMarketNextInfo(1), "The Kitty" + GetString(2817) + "\nSpare Keys" + GetString(2817));
    EXPECT_EQ(tables.GetGuildMarketNextInfo(99), "");
    EXPECT_EQ(tables.GetSiegeTierData(1599, 1)->Index, 1502);
    EXPECT_EQ(tables.GetSiegeTierData(3000, 10)->Index, 1520);
    EXPECT_EQ(tables.GetSiegeTierData(3000, 11)->Index, 1504);
    EXPECT_FALSE(tables.GetSiegeTierData(-1, 1));
    EXPECT_EQ(tables.GetTownUnitRacipeData(3013)->RankNumber, 3);
    EXPECT_FALSE(tables.GetTownUnitRacipeData(3010) || tables.GetTownUnitRacipeData(3015));
    EXPECT_EQ(tables.GetTownUnitRacipeID(3013), 3010);
    EXPECT_EQ(tables.GetTownUnitRacipeID(99), -1);
    EXPECT_EQ(tables.GetSiegeInfo_AttackWeapon(2), 10);
    EXPECT_EQ(tables.GetSiegeInfo_DeffenceWeapon(7), -1);
    EXPECT_EQ(tables.GetTownUnitState(3011, 0).UnitHP, 450);
    EXPECT_EQ(tables.GetTownUnitState(3011, 1).UnitAtt, 177);  // 4% more than 170, rounded up
}

TEST(Tables, QuestAndAttendanceLookUpsFindTheirRows) {
    auto& tables = loadGame();
    EXPECT_EQ(tables.GetQuestWeight(3001), 5);
    EXPECT_EQ(tables.GetQuestWeight(1), 2147483647);
    EXPECT_EQ(tables.GetQuestDataType(2001), eQuestType::StoryQuest);
    EXPECT_EQ(tables.GetQuestDataType(4001), eQuestType::SpecialQuest);
    EXPECT_EQ(tables.GetQuestData(3001).m_ID, 0);

    // If a town quest and a dungeon quest share an id, the town quest is found, but with the dungeon quest's weight.
    tables.MemTownQuestData.load(
        Bytes().numbers({5, 1, 1001, 0, 0, 0, 0, 0, 9, 0, 0, 0, 0, 0, 1}).text("town").text("").text(""));
    EXPECT_EQ(tables.GetQuestData(1001).m_QuestTitle.localized(), "town");
    EXPECT_EQ(tables.GetQuestWeight(1001), 1);

    tables.MemAttendanceData.load(Bytes().numbers({5, 3, 2, 0, 20, 3, 0, 30, 3, 1, 31}));
    EXPECT_EQ(tables.GetAttendanceData(2, 5)->MailRewardCode, 20);
    EXPECT_EQ(tables.GetAttendanceData(3, 1)->MailRewardCode, 31);
    EXPECT_FALSE(tables.GetAttendanceData(3, 5) || tables.GetAttendanceData(4, 0));
}

TEST(Tables, LessonsGetMadeUpServerIds) {
    Bytes bytes = Bytes().numbers({5, 2});
    bytes.number(1).text("").numbers({0, 0, 0}).numbers({2, 11, 1, 12, 1}).numbers({1, 13, 1}).numbers({1, 99});
    bytes.numbers({1, 21, 0, 0, 0})
        .numbers({1, 22, 0, 0, 0})
        .numbers({2, 21, 22})
        .numbers({1, 5, 0, 0})
        .numbers({0, 0, 0, 0, 0, 0});
    bytes.number(2).text("").numbers({0, 0, 0}).numbers({3, 11, 1, 12, 1, 14, 1}).numbers({1, 13, 1}).numbers({1, 14});
    bytes.append(10 * 4, '\0');
    loadOnly({{"tutorialquestlist", bytes}});
    const auto& lessons = COtherXMLParser::GetInst().MemTutorialQuestList;
    ASSERT_EQ(lessons.size(), 2);
    EXPECT_THAT(lessons[0].AddSoldierPK, ElementsAre(3));
    EXPECT_THAT(lessons[0].DeleteSoldierPK, ElementsAre(0));
    EXPECT_THAT(lessons[0].AddDeleteItemPK, ElementsAre(0, 2));
    EXPECT_THAT(lessons[0].MaterialPK, ElementsAre(1000000005));
    EXPECT_THAT(lessons[1].SoldierPK, ElementsAre(4, 5, 6));
    EXPECT_THAT(lessons[1].DeleteSoldierPK, ElementsAre(6));
}

TEST(Tables, EffectsAndCameraScriptsAreRead) {
    loadGame();
    auto& sequences = CTriggerDataManager::Get().MemTriggerList;
    EXPECT_EQ(sequences.at(1).at(2)->MemShakePos, glm::vec3(12, 8, 0));  // as written by the packer

    Bytes effects = Bytes().numbers({1, 1, 5}).text("Fire").text("").text("").text("").text("Head").numbers({1, 500});
    effects.numbers({1, 6})
        .text("Arrow")
        .number(0)
        .text("")
        .numbers({0, 0, 0})
        .text("")
        .numbers({0, 0, 0, 0, 0, 5})
        .real(2);
    loadOnly({{"EffectData", effects}, {"Trigger", triggers}});
    EXPECT_EQ(CEffectDataManager::GetInstance().MemEffectData.find(5)->MemName, "fire");
    EXPECT_EQ(CEffectDataManager::GetInstance().MemEffectData.find(5)->MemDummyName, "Head");
    EXPECT_EQ(CEffectDataManager::GetInstance().MemEfcMissileData.find(6)->MemScale, 2);
    const auto& steps = sequences.at(7);
    EXPECT_EQ(steps.at(0)->MemTime, 9);
    EXPECT_EQ(steps.at(1)->MemGameSpeed, 2);
    EXPECT_EQ(steps.at(2)->MemPos, glm::vec3(10, 20, 0));
    EXPECT_EQ(steps.at(2)->MemGameSpeed, 3);
    for (const Bytes& bad : {Bytes().numbers({1, 8, 1, 1, 7, 0}), Bytes().numbers({1, 8, 1, 0, 8, 0})})
        EXPECT_TRUE(CTriggerDataManager::Get().Load(bad));
    EXPECT_FALSE(sequences.contains(8));
}

TEST(Fuzz, TablesSurviveDamagedBytes) {
    Assets::setFolders(BUILD "/content", {});
    const auto tables = std::make_unique<COtherXMLParser>();
    for (auto& table : tables->tables()) {
        const auto bundle = Bundle::open(Assets::read("Data/" + table.bundle + ".assetbundle").value());
        const auto* file = bundle->get<std::string>(table.name);
        fuzz(
            {file ? file->substr(0, 4000) : Bytes().numbers({5, 1}) + std::string(60, '\0')},
            [&](auto& bytes) {
                table.store.load(bytes, table.options.append);
                if (table.options.afterLoad) table.options.afterLoad();
            },
            100);
    }
    fuzz({triggers}, [](auto& bytes) { CTriggerDataManager::Get().Load(bytes); });
    fuzz({Bytes().numbers({3, 2, 1, 2}).text("a").number(1).text("b").numbers({2, 2, 1}).text("c").number(3)},
         [](auto& bytes) { CStringManager().LoadStringManagerData(bytes, Common::eStringType::ja); });
}
