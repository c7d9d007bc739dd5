#include <gtest/gtest.h>

#include "data/string_manager.h"
#include "data/text_tables.h"
#include "engine/assets.h"
#include "tests/problems.h"

using Common::eStringType;

namespace {
std::string number(std::int32_t value) { return {reinterpret_cast<const char*>(&value), 4}; }
std::string text(const std::string& value) { return static_cast<char>(value.size()) + value; }
}

TEST(Texts, EachLanguageHasItsOwnTexts) {
    CStringManager texts;
    std::vector<eStringType> heard;
    texts.onLanguage.push_back([&](auto language) { heard.push_back(language); });
    texts.MemSerTime = "+9";
    texts.LoadStringManagerData(number(4) + number(3) + number(1) + text("<gmt> and <gmt>") + number(20) + number(2) +
                                    text("null") + number(30) + number(3) + text("three") + number(20),
                                eStringType::ja);
    texts.LoadStringManagerData(
        number(3) + number(1) + number(1) + number(2) + text("ko") + number(1) + text("en") + number(2),
        eStringType::ko);
    texts.SelectLanguage(eStringType::ja);
    // The second file contains languages 0 and 1; all others got the texts of the last one.
    EXPECT_EQ(texts.GetString(1), "en");
    EXPECT_EQ(texts.GetString(1, eStringType::ko), "ko");
    EXPECT_EQ(texts.GetStringSize(1, eStringType::VN), 2);
    EXPECT_EQ(texts.GetString(2), "");
    EXPECT_EQ(texts.GetStringSize(2), 30);
    EXPECT_EQ(texts.GetString(9), "");
    texts.SelectLanguage(eStringType::en);
    EXPECT_EQ(texts.GetString(3), "three");  // a text that the new language lacks stays in the old one
    texts.SelectLanguage(eStringType::Max);
    EXPECT_EQ(texts.GetString(1446), "번호 = 1446");
    EXPECT_EQ(texts.GetLsmString(3), "three");
    Localized<std::string_view> name;
    name.fill("name");
    EXPECT_EQ(name.localized(), "");
    EXPECT_EQ(heard.size(), 3);
    currentLanguage = eStringType::ja;
    texts.LoadStringManagerData(number(4) + number(1) + number(1) + text("<gmt>, <gmt>") + number(20), eStringType::ja);
    texts.Init(eStringType::ja);
    EXPECT_EQ(texts.GetString(1), "+9, +9");
}

TEST(Texts, TextTablesAreReadSearchedAndWritten) {
    std::vector<std::string> problems;
    const auto listener = collectProblems(problems);
    MgrTable::AddTable<dungeonTable>("uid\tdifficult\trewardValue\r\n7\t0\t100\r\n8\t1\tx\n9\t0\n");
    MgrTable::AddTable<dungeonTable>("uid\n1\n2\n3\n4\n");
    EXPECT_EQ(problems.size(), 2);
    EXPECT_EQ(MgrTable::GetList<dungeonTable>().size(), 3);
    EXPECT_EQ(MgrTable::GetList(&dungeonTable::difficult, 0).size(), 2);
    EXPECT_EQ(MgrTable::GetValue(&dungeonTable::uid, 7)->rewardValue, 100);
    EXPECT_EQ(MgrTable::GetValueByUID<dungeonTable>(0)->uid, 7);
    EXPECT_EQ(MgrTable::GetValueByUID<dungeonTable>(3), nullptr);
    MgrTable::RemoveRow(MgrTable::GetValueByValues(&dungeonTable::uid, {9, 8}));
    EXPECT_EQ(MgrTable::ConvertListToData(MgrTable::GetList<dungeonTable>()),
              "uid\tdifficult\trewardType\trewardValue\n7\t0\t0\t100\n9\t0\t0\t0");

    Assets::setFolders(BUILD "/content", {});
    MgrTable::AddAssetTable<stringTable>("HollinPrefabs/Nothing");
    MgrTable::AddAssetTable<stringTable>("HollinPrefabs/StringTable");
    currentLanguage = eStringType::ja;
    EXPECT_EQ(CStringManager().GetHollinString(10), "キャンセル");
    currentLanguage = eStringType::fr;
    EXPECT_EQ(CStringManager().GetHollinString(10), "Cancel");
    EXPECT_EQ(CStringManager().GetHollinString(999), "");
}
