#include <gmock/gmock.h>

#include "battle/rules/buff_kinds.h"
#include "data/tables.h"
#include "player/item_inventory_data_mgr.h"
#include "player/player_manager.h"
#include "tests/data/samples.h"
#include "ui/other_converter.h"

using namespace std::chrono_literals;
using C = COtherConverter;

namespace {
struct Converter : testing::Test {
    COtherXMLParser& tables = loadGame();
    const DateTime now{2024, 5, 5, 12};
    CPlayerData& player = CPlayerManager::GetInst().MemPlayerData;
    Converter() { CTimeManager::GetInst().SetServerTime(now.ticks); }
};
}

TEST_F(Converter, FormatsTimes) {
    const struct {
        std::string (*text)(DateTime);
        std::chrono::seconds ahead;
        const char* shown;
    } cases[] = {
        {C::WaitTimetoString, 26h + 5min, "1 d 2 h"},  {C::WaitTimetoString, 24h + 5min, "1 d 5 min"},
        {C::WaitTimetoString, 1h, "1 h 0 min"},        {C::WaitTimetoString, 61s, "1 min 1 s"},
        {C::WaitTimetoString, -65s, "-5 s"},           {C::WaitTimetoString2, 2h + 59min, "2 h"},
        {C::WaitTimetoString2, -65s, "-5 s"},          {C::WaitTimetoString3, 2h, "0 d 2 h 0 min"},
        {C::PackTimetoString, 2h + 30s, "00:02:01"},   {C::PackTimetoString, 26h + 5min + 30s, "01:02:05"},
        {C::PackTimetoString, -1s, "00:00:00"},        {C::ProtectTimetoString, 26h + 3min + 4s, "26:03:04"},
        {C::ProtectTimetoString, -1h, "00:00:00"},     {C::H_M_TimetoString, 26h + 3min, "02:03"},
        {C::WarTimetoString, 1h + 3min + 4s, "03:04"}, {C::AttTimetoString, -90s, "just now"},
        {C::AttTimetoString, -2min, "2 min ago"},      {C::AttTimetoString, -61min, "1 h 1 min ago"},
        {C::AttTimetoString, -25h, "1 d 1 h ago"},
    };
    for (auto& [text, ahead, shown] : cases) EXPECT_EQ(text(now + ahead), shown);
    EXPECT_EQ(C::TimeSelectString(125), "2 h 5 min");
    EXPECT_EQ(C::TimeSelectString(120), "2 h");
    EXPECT_EQ(C::TimeSelectString(std::int64_t(3600)), "1 h ");
    EXPECT_EQ(C::TimeSelectString(std::int64_t(59)), "");
    EXPECT_EQ(C::TimeSelectSecString(86400 + 3725), "01:02:05");
    EXPECT_EQ(C::FindNeedCashMoney(now), 1);
    EXPECT_EQ(C::FindNeedCashMoney(now - 24h), 0);
}

TEST_F(Converter, ReturnsNamesColoursAndSizes) {
    EXPECT_EQ(C::GetTitleColor(7) + C::GetNameColor(0) + C::GetNameColor(8), "[9f1fbc][ffffff][ffffff]");
    EXPECT_EQ(C::GetItemOptionName(Common::eItemStat::eAllresist), GetString(141));
    EXPECT_EQ(C::GetItemOptionName(Common::eItemStat::eElectricresist), GetString(4075));
    EXPECT_EQ(C::GetItemOptionName(Common::eItemStat(-1)), GetString(142));
    EXPECT_EQ(C::GetFormationName(eMercenaryType::Siege), "");
    EXPECT_EQ(C::GetStringByteSize("abc한글"), 7);
    EXPECT_EQ(C::GetStringByteSize("é🐺"), 6);
}

TEST_F(Converter, TextWithABannedWordIsRefused) {
    EXPECT_FALSE(C::CheckBannedWord("you mudwick!"));
    EXPECT_TRUE(C::CheckBannedWord("you Mudwick!")) << "only the spelling in the table is banned";
    tables.MemBannedWord.load(Bytes().numbers({5, 2}).text("").text("***").text("mudwick").text("friend"));
    EXPECT_TRUE(C::CheckBannedWord("hello"));  // an empty row of the table bans nothing
    EXPECT_FALSE(C::CheckBannedWord("mudwick"));
}

TEST_F(Converter, SkillTextsContainTheirNumbers) {
    auto& skill = tables.MemPasSkillData[0];
    const auto own = skill;
    skill.InvokePercent = 1299;
    skill.BuffTime = 2;
    skill.BuffTime2 = 3;
    skill.BuffValue = 250;
    skill.SkillInfo.fill("<t>,<t2>,<t> <p>% <v1> <v3> <x>");
    EXPECT_EQ(C::GetPasSkillInfo(skill.SkillCode), "2,3,2 12% 2 250 <x>");
    skill = own;
    auto& active = tables.MemActSkillData[0];
    const auto ownActive = active;
    active.SkillInfo.fill("Hits.");
    for (auto& [turns, expected] : {std::pair{2, "Hits. Ready every 2 turns."}, {1, "Hits."}}) {
        active.SkillCooldownTime = turns;
        EXPECT_EQ(C::GetActSkillInfo(active.Code, 6), expected);
    }
    active = ownActive;
    EXPECT_EQ(C::GetPasSkillInfo(0) + C::GetActSkillInfo(0, 1) + C::GetActSkillInfo(1011, 99), "");

    const auto filled = testing::Not(testing::AnyOf(testing::HasSubstr("<"), ""));
    for (auto language : {Common::eStringType::ja, Common::eStringType::en}) {
        CStringManager::GetInst().SelectLanguage(language);
        for (auto& row : tables.MemPasSkillData) EXPECT_THAT(C::GetPasSkillInfo(row.SkillCode), filled);
        for (auto& row : tables.MemActSkillData) {
            EXPECT_THAT(C::GetActSkillInfo(row.Code, 6), filled);
            const auto& power = *tables.GetAcRankData(row.SkillIndex, 6);
            const auto contains = [&](const char* placeholder) {
                return row.SkillInfo.localized().find(placeholder) != std::string::npos;
            };
            const bool mayFail = BuffKind::of(power.BuffBase1).resistance && power.BuffPercent1 < 10000;
            EXPECT_EQ(contains("<p>"), mayFail)
                << row.Code << ": the text must contain <p> exactly if chance decides about the effect";
            EXPECT_EQ(contains("<t>"), power.TotalBuffTime > 1)
                << row.Code << ": the text must contain <t> exactly if the effect lasts longer than one turn";
        }
    }
}

TEST_F(Converter, CraftingNeedsItemsMaterialsAndGold) {
    using enum Common::eRareItemType;
    std::int64_t pk = 0;
    for (auto [kind, code, canCraft] :
         {std::tuple{eRareArmor, 20006, &C::ItemMakeChack}, {eSkillBook_2, 40012, &C::SkillBookMakeChack}}) {
        const auto& recipe = *tables.GetItemMake(kind);
        ownItems().Init();
        player.Gold = recipe.MakeGold;
        ownItems().AddNewStoneItem(
            SMaterialItemData{++pk, static_cast<std::int32_t>(recipe.MaterialGrade3), recipe.MaterialValue3});
        ownItems().AddNewItem({.item_pk = ++pk, .item_code = code}, false);
        EXPECT_FALSE(canCraft(kind));
        ownItems().AddNewItem({.item_pk = ++pk, .item_code = code}, false);
        EXPECT_TRUE(canCraft(kind));
        --player.Gold;
        EXPECT_FALSE(canCraft(kind));
    }
}

TEST_F(Converter, OneKeyReturnsEverySixMinutes) {
    player.Level = 1;
    const int most = tables.MemPlayerExpData.find(1)->MaxKey;
    const struct {
        std::chrono::seconds untilFull;
        int keysBefore;
        const char* shown;
        int keysAfter;
    } cases[] = {{13min + 20s, 0, "01:20", most - 3},
                 {12min, 0, "00:00", most - 2},
                 {1s, 0, "00:01", most - 1},
                 {1000h, 5, "00:00", 0},
                 {0s, 3, "MAX", most},
                 {-1h, most + 4, "+4", most + 4}};
    for (auto& [untilFull, keysBefore, shown, keysAfter] : cases) {
        player.KeyMaxTime = now + untilFull;
        player.KeyValue = keysBefore;
        EXPECT_EQ(C::GetInst().GetKeyTimeText(), shown);
        EXPECT_EQ(player.KeyValue, keysAfter) << "when the timer shows " << shown;
    }
    player.SiegeKeyMaxTime = now + 31min;
    EXPECT_EQ(C::GetInst().GetSiegeKeyTimeText(), "01:00");
    EXPECT_EQ(player.SiegeKeyValue, 3);
    EXPECT_EQ(tables.GetVipOtherData(Common::eVipContents::eHellKeyMax)->Value, 3);

    player.Level = 999;
    player.KeyValue = 1;
    EXPECT_EQ(C::GetInst().GetKeyTimeText(), "MAX");
    EXPECT_EQ(player.KeyValue, 1);
}

// Text 3134 is the number of minutes in which one key returns.
TEST_F(Converter, InvalidPeriodShowsNoCountdown) {
    auto& texts = CStringManager::GetInst();
    player.Level = 1;
    player.KeyValue = 2;
    player.KeyMaxTime = now + 1h;
    for (auto period : {"0", "-6", "six", "nan", ""}) {
        texts.LoadStringManagerData(Bytes().numbers({5, 1, 3134}).text(period).number(24), texts.GetLanguageSet());
        texts.Init(texts.GetLanguageSet());
        C::GetInst().DestroyInst();
        const LoggedProblems problems;
        EXPECT_EQ(C::GetInst().GetKeyTimeText() + C::GetInst().GetKeyTimeText(), "");
        EXPECT_EQ(player.KeyValue, 2);
        EXPECT_EQ(problems.size(), 1) << "the period \"" << period << "\" must be reported once";
    }
    C::GetInst().DestroyInst();
}
