#include "data/store.h"

#include <gmock/gmock.h>

#include "data/bytes.h"
#include "data/soldier_tables.h"
#include "tests/data/samples.h"

using testing::ElementsAre;

namespace {
struct Sample {
    std::int32_t key = 0;
    Localized<std::string_view> name;
    Localized<std::int32_t> size;
    std::vector<std::uint32_t> codes;
    std::int32_t late = 0;
};
void columns(Columns& c, const Sample& r) {
    c("key", r.key);
    c("name", r.name);
    c("size", r.size);
    c.list("codes", r.codes);
    c.since(4, "late", r.late);
}

Bytes row(Bytes bytes, std::int32_t key, std::string_view name) {
    return bytes.number(key).number(1).text(name).number(20).text("7,8, ,9").number(5);
}
std::vector<std::string_view> names(const AllRows<Sample>& store) {
    std::vector<std::string_view> names;
    for (auto& row : store) names.push_back(row.name[0]);
    return names;
}
}

TEST(Store, MissingLanguagesGetTheValuesOfTheLastOne) {
    Bytes old = Bytes().number(2).number(1).number(1);  // version 2: always eleven languages, and no column "late"
    for (int language = 0; language < 11; ++language) old.text(std::string(1, 'a' + language)).number(language);
    old.text("");
    AllRows<Sample> store;
    EXPECT_TRUE(store.load(old).empty());
    EXPECT_EQ(store[0].name[10], "k");
    EXPECT_EQ(store[0].size[10], 10);
    EXPECT_EQ(store[0].late, 0);

    Bytes two =
        Bytes().number(4).number(1).number(1).number(2).text("a").number(1).text("b").number(2).text("").number(5);
    EXPECT_TRUE(store.load(two).empty());
    EXPECT_EQ(store[0].name[0], "a");
    EXPECT_EQ(store[0].name[10], "b");
    EXPECT_EQ(store[0].size[10], 2);
    EXPECT_EQ(store[0].late, 5);
}

TEST(Store, EachKindOfStoreKeepsItsRows) {
    const Bytes bytes = row(row(row(row(Bytes().number(5).number(4), 3, "a"), 1, "b"), 3, "c"), 2, "d");
    AllRows<Sample> all;
    EXPECT_TRUE(all.load(bytes).empty());
    EXPECT_THAT(names(all), ElementsAre("a", "b", "c", "d"));
    EXPECT_THAT(all[0].codes, ElementsAre(7, 8));

    FirstRow<&Sample::key> first;
    const auto faults = first.load(bytes);
    ASSERT_EQ(faults.size(), 1);
    EXPECT_EQ(faults[0].row, 3);
    EXPECT_THAT(names(first), ElementsAre("a", "b", "d"));
    EXPECT_EQ(first.find(3)->name[0], "a");
    EXPECT_EQ(first.find(4), nullptr);

    LastRow<&Sample::key> last;
    EXPECT_TRUE(last.load(bytes).empty());
    EXPECT_THAT(names(last), ElementsAre("c", "b", "d"));
    EXPECT_EQ(last.find(3)->name[0], "c");

    Groups<&Sample::key> groups;
    EXPECT_TRUE(groups.load(bytes).empty());
    EXPECT_EQ(groups.group(3).size(), 2);
    EXPECT_EQ(groups.group(3)[1]->name[0], "c");
    EXPECT_TRUE(groups.group(4).empty());
    EXPECT_THAT(groups.keys(), ElementsAre(3, 1, 2));
}

// Soldiers keep pointers to rows while the player returns to the title screen and the tables are loaded again.
TEST(Store, RowsOutliveALoad) {
    FirstRow<&Sample::key> store;
    const Bytes bytes = row(Bytes().number(5).number(1), 1, "old");
    store.load(bytes);
    const auto held = store.find(1);
    store.clear();
    EXPECT_TRUE(store.empty());
    store.load(bytes);
    EXPECT_EQ(store.find(1), held);
    store.load(row(Bytes().number(5).number(1), 2, "new"), true);
    EXPECT_EQ(store.find(1), held);
    EXPECT_EQ(store.find(2)->name[0], "new");
    store.load(row(Bytes().number(5).number(1), 1, "new"));
    EXPECT_NE(store.find(1), held);
    EXPECT_EQ(held->name[0], "old");
}

TEST(Store, FaultyBytesKeepTheRowsBefore) {
    const Bytes good = row(Bytes().number(5).number(2000000000), 1, "a");
    Bytes noLanguages = good, tooLong = good;
    for (const Bytes& bad :
         {good, Bytes(good).number(2), row(good, 2, "\xC0\xAF"), noLanguages.number(2).number(0).text("a"),
          tooLong.number(2).number(1).text("").number(-1)}) {
        AllRows<Sample> store;
        const auto faults = store.load(bad);
        ASSERT_EQ(faults.size(), 1);
        EXPECT_EQ(faults[0].row, 2);
        EXPECT_THAT(names(store), ElementsAre("a"));
    }
    AllRows<Sample> store;
    EXPECT_EQ(store.load("").size(), 1);
    EXPECT_EQ(store.load(Bytes().number(5).number(0)).size(), 0);
    EXPECT_EQ(store.load(Bytes().number(5).number(-1)).size(), 1);
    for (const int version : {-1, 1000})  // unknown versions have columns too, so reading stops where the bytes end
        EXPECT_EQ(store.load(Bytes().number(version).number(2000000000)).size(), 1);
}

TEST(Lists, InvalidElementsAreSkippedOrEndTheList) {
    std::vector<std::uint32_t> codes;
    parseList("1,2, ,4", codes);
    EXPECT_THAT(codes, ElementsAre(1, 2));
    std::vector<std::int32_t> numbers;
    parseList(" 0,5,x,7 ", numbers);
    EXPECT_THAT(numbers, ElementsAre(5, 7));
    std::array<std::int32_t, 2> pair{};
    parseList("3", pair);
    EXPECT_THAT(pair, ElementsAre(3, 0));
    using enum Common::eWeaponType;
    std::vector<Common::eWeaponType> targets;
    parseList(" Tanker,NULL,what,0,Wall", targets);
    EXPECT_THAT(targets, ElementsAre(Tanker, NoTarget, Mercenary));
}

TEST(Bytes, OnlyValidUtf8IsAccepted) {
    for (auto text : {"", "plain", "レン 🐺 é", "12345678é"}) EXPECT_TRUE(isUtf8(text)) << text;
    for (auto text :
         {"\x80", "\xC0\xAF", "\xE0\x80\x80", "\xED\xA0\x80", "\xF4\x90\x80\x80", "\xE3\x83", "12345678\xFF"})
        EXPECT_FALSE(isUtf8(text)) << text;
}
