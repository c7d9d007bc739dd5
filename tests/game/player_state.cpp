#include "app/time_manager.h"
#include "battle/engine/battle_manager.h"
#include "data/tables.h"
#include "features/dungeon/dungeon_data_mgr.h"
#include "tests/game/saved.h"

using namespace std::chrono;
using testing::ElementsAre;

namespace {
constexpr int leaf = 1014, sword = 10001, book = 40011;

template <class Test>
int codeOfItem(Test test) {
    return static_cast<int>(COtherXMLParser::GetInst().MemItemDictionary.first(test)->Code);
}
int stone() {
    return codeOfItem([](auto& row) { return row.Type == Common::eItemType::eEquipmentstone; });
}

DateTime noon(year_month_day day) { return DateTime(time_point_cast<DateTime::Ticks>(sys_days(day) + 12h)); }

template <class Map>
std::vector<std::int64_t> keys(const Map& map) {
    std::vector<std::int64_t> all;
    for (auto& [key, value] : map) all.push_back(key);
    return all;
}

struct Player : Saved {
    // Two soldiers, of whom the first wears a sword; a book, and stones.
    static C2G_USER_DATA_ACK rich() {
        C2G_USER_DATA_ACK data;
        data.SoldierDataList = {{.soldier_pk = 2, .soldier_code = leaf, .level = 3},
                                {.soldier_pk = 1, .soldier_code = leaf}};
        data.ItemDataList = {{.item_pk = 10, .item_code = sword, .equiped_soldier = 2, .equiped_type = 1},
                             {.item_pk = 11, .item_code = book}};
        data.MaterialItemDataList = {{.item_pk = 20, .item_code = stone(), .itemcount = 5}};
        return data;
    }
};
}

TEST_F(Player, AbsentListsEmptyTheStoresOnlyAtALogin) {
    player().SetPlayerData(rich(), true);
    items().AddNewEquipItem({.ItemPk = 30}, -1, 2, false);
    player().SetPlayerData({}, false);
    EXPECT_THAT(keys(soldiers().MemSoldierData), ElementsAre(2, 1));
    EXPECT_THAT(keys(items().MemItemDataList), ElementsAre(11));
    EXPECT_THAT(keys(items().MemAllItemDataList), ElementsAre(10, 11, 30));
    EXPECT_EQ(items().GetStoneItemCount(stone()), 5);

    player().SetPlayerData({}, true);
    EXPECT_TRUE(soldiers().MemSoldierData.empty());
    EXPECT_TRUE(items().MemAllItemDataList.empty());
    EXPECT_TRUE(items().MemStoneLIst.empty());
    EXPECT_THAT(keys(items().MemEquipDataList), ElementsAre(-1));  // the friend's soldier
}

TEST_F(Player, WhatNoTableKnowsIsLeftOutAndTheRestApplied) {
    auto data = rich();
    const auto* enemy = COtherXMLParser::GetInst().MemMerCenaryBaseData.first(
        [](auto& row) { return row.MemSoldierType == eMercenaryBattleType::eEnemy; });
    data.SoldierDataList.insert(data.SoldierDataList.begin(),
                                {{.soldier_pk = 3, .soldier_code = 424242},
                                 {.soldier_pk = 4, .soldier_code = static_cast<int>(enemy->MemCode)}});
    data.ItemDataList.insert(data.ItemDataList.begin(),
                             {{.item_pk = 12, .item_code = 424242}, {.item_pk = 13, .item_code = stone()}});
    data.DungeonDataList = {{.mapid = 1101001, .star = 3}, {.mapid = 1101001, .star = 1}};
    player().SetPlayerData(data, true);
    EXPECT_EQ(std::exchange(warnings, {}).size(), 2u);
    EXPECT_THAT(keys(soldiers().MemSoldierData), ElementsAre(2, 1));
    EXPECT_THAT(keys(items().MemAllItemDataList), ElementsAre(10, 11));
    EXPECT_EQ(player().MemPlayerData.MemClearDungoenData.get(1101001).Star, 3);
    EXPECT_TRUE(player().MemSetEndUserData);
}

TEST_F(Player, NewMarksGoOnlyAfterSomebodyCame) {
    player().SetPlayerData(rich(), true);
    soldiers().InputData(2, leaf, true, 1, true, 0);  // owned already: only leads
    EXPECT_TRUE(soldiers().LeaderYtoN(2));
    EXPECT_EQ(soldiers().FindSoldierPKData(2)->MemLevel2, 3);
    EXPECT_FALSE(soldiers().DeleteNewMark());

    soldiers().Delete(2);
    soldiers().InputData(7, leaf, false, 1, true, 0);
    EXPECT_THAT(keys(soldiers().MemSoldierData), ElementsAre(7, 1));  // in the place that was left
    EXPECT_TRUE(items().NewItemTake());
    EXPECT_TRUE(soldiers().DeleteNewMark());
    EXPECT_FALSE(items().NewItemTake());
}

TEST_F(Player, ItemsArePutOnAndTakenOff) {
    player().SetPlayerData(rich(), true);
    items().AddNewEquipItem({.ItemPk = 12}, 2, 1, false);
    items().AddNewEquipItem({.ItemPk = 13}, 2, 6, false);  // no such part
    EXPECT_EQ(items().DeleteEquipItemData(2, 1)->ItemPk, 12);
    EXPECT_TRUE(items().GetAllItem(10) && !items().GetEquipItemData(10) && !items().GetEquipItemData(13));

    items().DeleteEquipItem(2, 12);
    EXPECT_TRUE(items().MemEquipDataList.contains(2) && !items().GetAllItem(12));
    items().DeleteEquipItem(2, 10);
    EXPECT_FALSE(items().MemEquipDataList.contains(2));

    items().AddNewEquipItem(*items().GetItem(11), 1, 0, false);
    EXPECT_EQ(items().DeleteEquipItemData(1, 1)->ItemPk, 11);
    EXPECT_THAT(items().EquipSkillBookCode(1), ElementsAre(4011));
}

TEST_F(Player, AnItemMayHaveTheKeyOfASoldier) {
    player().SetPlayerData(rich(), true);
    items().AddNewItem(book, {.ItemPk = 2});
    EXPECT_TRUE(items().GetItem(2)->IsSkillBook() && !items().GetAllItem(2));
    items().DeleteItem(2);
    EXPECT_FALSE(items().GetItem(2));
    EXPECT_TRUE(items().GetEquipItemData(10, 2));

    items().DeleteItem(10);
    EXPECT_FALSE(items().GetEquipItemData(10) || items().GetAllItem(10));
}

TEST_F(Player, KeysThatCameBackCountBeforeAnyTimerIsShown) {
    CStringManager::GetInst().Init(Common::eStringType::ja);
    auto data = rich();
    data.UserData.level = 1;
    data.ServerTime = noon(2024y / 5 / 5);
    auto& told = data.KeyDataList.emplace_back();
    told.key_Max_time = told.siege_key_Max_time = noon(2024y / 5 / 4);
    player().SetPlayerData(data, true);
    EXPECT_GT(player().MemPlayerData.KeyValue, 0);
    EXPECT_GT(player().MemPlayerData.SiegeKeyValue, 0);
}

TEST_F(Player, OnlyTheMainOptionGrowsInTheSums) {
    const SItemData told{.item_pk = 1,
                         .item_code = sword,
                         .equiped_soldier = 2,
                         .equiped_type = 1,
                         .mainvalue = 12,
                         .suboption1 = 3,
                         .suboption1value = 60,
                         .suboption2 = 28,
                         .suboption2value = 9,
                         .enchant = 5};
    auto second = told;
    second.item_pk = second.equiped_type = 2;
    items().AddItemList({told, second}, false);
    const auto perLevel = COtherXMLParser::GetInst().GetItemOption(101, Common::eItemStat::eAttack)->EnchatPlusValue;
    EXPECT_EQ(items().SoliderEquipItemStatValue(2),
              (CItemInventoryDataMgr::Stats{2.f * static_cast<float>(12 + 5 * perLevel), 0, 0, 120}));
}

TEST_F(Player, CraftingUsesUpWhatItTells) {
    player().SetPlayerData(rich(), true);
    items().AddNewStoneItem(SMaterialItemData{.item_pk = 21, .item_code = stone() + 1, .itemcount = 1});
    items().ItemProduceAdd({.NewItem = {.item_pk = 14, .item_code = book + 1},
                            .DeleteItemDataList = {11},
                            .MaterialItemPK = 20,
                            .MaterialItemCount = 2,
                            .ChangeMoney = 70,
                            .MaterialItemPK2 = 21});
    EXPECT_THAT(keys(items().MemItemDataList), ElementsAre(14));
    EXPECT_THAT(keys(items().MemStoneLIst), ElementsAre(20));
    EXPECT_EQ(items().GetStoneItem(20)->ItemCount, 2);
    EXPECT_EQ(player().MemPlayerData.Gold, 70);
}

TEST_F(Player, ATowerFloorReportsWhatWasGained) {
    auto data = rich();
    data.UserData.gold = 100;
    player().SetPlayerData(data, true);
    EXPECT_EQ(player().GetCenterFloor(10), 1);

    C2G_DESTINYTOWER_CLEAR_ACK ack{.DastinyTowerData = {.mapid = 3000010}, .Type = 4, .Value = 130};
    ack.EnterSoldierList.assign(7, {.soldier_pk = 2, .level = 4, .exp = 50, .transcend = 1});  // more than are shown
    ack.EnterSoldierList[0].soldier_pk = 99;
    player().SetDestinyTowerAck(ack);
    EXPECT_EQ(DungeonDataMgr::GetInst().MemRewardData.MemRewardGold, 30);
    EXPECT_EQ(player().MemPlayerData.Gold, 130);
    const auto& shown = CBattleManager::GetInst().MemSoldierInfo[0].value();
    EXPECT_EQ(std::tie(shown.maxLv, shown.OldExp, shown.NewExp), std::tuple(30, 0u, 50u));
    EXPECT_EQ(soldiers().FindSoldierPKData(2)->MemLevel2, 4);
    for (auto [floors, centre] : {std::pair(11, 11), {10, 10}, {9, 0}})
        EXPECT_EQ(player().GetCenterFloor(floors), centre);
}

TEST_F(Player, AttendanceIsShownOnceADay) {
    for (auto [day, first] :
         {std::pair(2024y / 5 / 5, true), {2024y / 5 / 5, false}, {2024y / 6 / 5, true}, {2024y / 6 / 6, true}}) {
        Clock::date(sys_days(day));
        EXPECT_EQ(player().CheckAttendance(), first);
    }
}

TEST_F(Player, ARewardForComingIsTakenOnceADay) {
    player().MemPlayerData.ReturnNewState = 2;
    player().MemPlayerData.ReturnNewEndTime = noon(2024y / 7 / 1);
    player().NewUserRewardNum = player().ReturnUserRewardNum = 1;
    player().NewUserRewardTime = noon(2024y / 5 / 5);
    for (auto [day, there] :
         {std::pair(2024y / 5 / 5, false), {2024y / 5 / 6, true}, {2024y / 6 / 5, true}, {2024y / 7 / 2, false}}) {
        CTimeManager::GetInst().SetServerTime(noon(day).ticks);
        EXPECT_EQ(player().CheckNewUserNew(), there);
    }
    EXPECT_EQ(player().ReturnUserRewardNum, -1);  // the end is that of both
}

TEST(ContentSwitches, AreABitEach) {
    CContentOpenManager switches;
    switches.MemContentOpenList = std::int64_t(1) << 52;
    switches.MemEventOpenList = 1 << 14;
    for (int id = 1; id <= 64; ++id) {
        EXPECT_EQ(switches.CheckContentOpen(id), id == CContentOpenManager::NewQZOpen3);
        EXPECT_EQ(switches.CheckEventOpen(id), id == CContentOpenManager::Special_Shop);
    }
}
