#include "app/time_manager.h"
#include "battle/dungeon_run.h"
#include "battle/engine/battle_manager.h"
#include "data/tables.h"
#include "tests/game/new_device.h"

using namespace std::chrono;
using testing::ElementsAre;

namespace {
constexpr int soldier = 1014, sword = 10001, book = 40011;

int stone() {
    const auto isStone = [](auto& row) { return row.Type == Common::eItemType::eEquipmentstone; };
    return static_cast<int>(tables().MemItemDictionary.first(isStone)->Code);
}

DateTime noon(year_month_day day) { return DateTime(time_point_cast<DateTime::Ticks>(sys_days(day) + 12h)); }

template <class Map>
std::vector<std::int64_t> keys(const Map& map) {
    std::vector<std::int64_t> all;
    for (auto& [key, value] : map) all.push_back(key);
    return all;
}

struct Player : NewDevice {
    // Two soldiers, of which the first wears a sword. In the bag: a skill book and five stones.
    static C2G_USER_DATA_ACK sampleData() {
        C2G_USER_DATA_ACK data;
        data.SoldierDataList = {{.soldier_pk = 2, .soldier_code = soldier, .level = 3},
                                {.soldier_pk = 1, .soldier_code = soldier}};
        data.ItemDataList = {{.item_pk = 10, .item_code = sword, .equiped_soldier = 2, .equiped_type = 1},
                             {.item_pk = 11, .item_code = book}};
        data.MaterialItemDataList = {{.item_pk = 20, .item_code = stone(), .itemcount = 5}};
        return data;
    }
};
}

TEST_F(Player, MissingListsRemoveSoldiersAndItemsOnlyAtLogin) {
    CPlayerManager::GetInst().SetPlayerData(sampleData(), true);
    ownItems().AddNewEquipItem({.ItemPk = 30}, -1, 2, false);
    CPlayerManager::GetInst().SetPlayerData({}, false);
    EXPECT_THAT(keys(roster().MemSoldierData), ElementsAre(2, 1));
    EXPECT_THAT(keys(ownItems().MemItemDataList), ElementsAre(11));
    EXPECT_THAT(keys(ownItems().MemAllItemDataList), ElementsAre(10, 11, 30));
    EXPECT_EQ(ownItems().GetStoneItemCount(stone()), 5);

    CPlayerManager::GetInst().SetPlayerData({}, true);
    EXPECT_TRUE(roster().MemSoldierData.empty());
    EXPECT_TRUE(ownItems().MemAllItemDataList.empty());
    EXPECT_TRUE(ownItems().MemStoneLIst.empty());
    EXPECT_THAT(keys(ownItems().MemEquipDataList), ElementsAre(-1));  // items of the friend's soldier
}

TEST_F(Player, FormationsFollowARenameOnAnotherDevice) {
    using Common::eFormationSlot::Dungeon;
    auto data = sampleData();
    data.UserData.nickname = "Robin";
    CPlayerManager::GetInst().SetPlayerData(data, true);
    roster().GetFormation(Dungeon) = {0, 1, 2};
    roster().SaveFormationData();
    restart();
    data.UserData.nickname = "Wren";
    CPlayerManager::GetInst().SetPlayerData(data, true);
    roster().LoadFormationData();
    EXPECT_EQ(roster().GetFormation(Dungeon), (Formation{0, 1, 2}));
}

TEST_F(Player, UnknownSoldiersAndItemsAreSkipped) {
    auto data = sampleData();
    const auto* enemy = tables().MemMerCenaryBaseData.first(
        [](auto& row) { return row.MemSoldierType == eMercenaryBattleType::eEnemy; });
    data.SoldierDataList.insert(data.SoldierDataList.begin(),
                                {{.soldier_pk = 3, .soldier_code = 424242},
                                 {.soldier_pk = 4, .soldier_code = static_cast<int>(enemy->MemCode)}});
    data.ItemDataList.insert(data.ItemDataList.begin(),
                             {{.item_pk = 12, .item_code = 424242}, {.item_pk = 13, .item_code = stone()}});
    data.DungeonDataList = {{.mapid = 1101001, .star = 3}, {.mapid = 1101001, .star = 1}};
    CPlayerManager::GetInst().SetPlayerData(data, true);
    EXPECT_EQ(std::exchange(warnings, {}).size(), 2u);
    EXPECT_THAT(keys(roster().MemSoldierData), ElementsAre(2, 1));
    EXPECT_THAT(keys(ownItems().MemAllItemDataList), ElementsAre(10, 11));
    EXPECT_EQ(player().MemClearDungoenData.get(1101001).Star, 3);
    EXPECT_TRUE(CPlayerManager::GetInst().MemSetEndUserData);
}

TEST_F(Player, NewMarksAppearOnlyForNewSoldiers) {
    CPlayerManager::GetInst().SetPlayerData(sampleData(), true);
    roster().InputData(2, soldier, true, 1, true, 0);  // already owned: only becomes the leader
    EXPECT_TRUE(roster().LeaderYtoN(2));
    EXPECT_EQ(roster().FindSoldierPKData(2)->MemLevel2, 3);
    EXPECT_FALSE(roster().DeleteNewMark());

    roster().Delete(2);
    roster().InputData(7, soldier, false, 1, true, 0);
    EXPECT_THAT(keys(roster().MemSoldierData), ElementsAre(7, 1));  // takes the place that has become free
    EXPECT_TRUE(ownItems().NewItemTake());
    EXPECT_TRUE(roster().DeleteNewMark());
    EXPECT_FALSE(ownItems().NewItemTake());
}

TEST_F(Player, SoldiersPutItemsOnAndTakeThemOff) {
    CPlayerManager::GetInst().SetPlayerData(sampleData(), true);
    ownItems().AddNewEquipItem({.ItemPk = 12}, 2, 1, false);
    ownItems().AddNewEquipItem({.ItemPk = 13}, 2, 6, false);  // there is no part 6
    EXPECT_EQ(ownItems().DeleteEquipItemData(2, 1)->ItemPk, 12);
    EXPECT_TRUE(ownItems().GetAllItem(10) && !ownItems().GetEquipItemData(10) && !ownItems().GetEquipItemData(13));

    ownItems().DeleteEquipItem(2, 12);
    EXPECT_TRUE(ownItems().MemEquipDataList.contains(2) && !ownItems().GetAllItem(12));
    ownItems().DeleteEquipItem(2, 10);
    EXPECT_FALSE(ownItems().MemEquipDataList.contains(2));

    ownItems().AddNewEquipItem(*ownItems().GetItem(11), 1, 0, false);
    EXPECT_EQ(ownItems().DeleteEquipItemData(1, 1)->ItemPk, 11);
    EXPECT_THAT(ownItems().EquipSkillBookCode(1), ElementsAre(4011));
}

TEST_F(Player, ItemsAndSoldiersMayHaveTheSameKey) {
    CPlayerManager::GetInst().SetPlayerData(sampleData(), true);
    ownItems().AddNewItem(book, {.ItemPk = 2});
    EXPECT_TRUE(ownItems().GetItem(2)->IsSkillBook() && !ownItems().GetAllItem(2));
    ownItems().DeleteItem(2);
    EXPECT_FALSE(ownItems().GetItem(2));
    EXPECT_TRUE(ownItems().GetEquipItemData(10, 2));

    ownItems().DeleteItem(10);
    EXPECT_FALSE(ownItems().GetEquipItemData(10) || ownItems().GetAllItem(10));
}

TEST_F(Player, KeysGainedOverTimeAreCountedAtLogin) {
    CStringManager::GetInst().Init(Common::eStringType::ja);
    auto data = sampleData();
    data.UserData.level = 1;
    data.ServerTime = noon(2024y / 5 / 5);
    auto& keyData = data.KeyDataList.emplace_back();
    keyData.key_Max_time = keyData.siege_key_Max_time = noon(2024y / 5 / 4);
    CPlayerManager::GetInst().SetPlayerData(data, true);
    EXPECT_GT(player().KeyValue, 0);
    EXPECT_GT(player().SiegeKeyValue, 0);
}

TEST_F(Player, OnlyTheMainOptionOfAnItemGrowsWithItsLevel) {
    const SItemData first{.item_pk = 1,
                          .item_code = sword,
                          .equiped_soldier = 2,
                          .equiped_type = 1,
                          .mainvalue = 12,
                          .suboption1 = 3,
                          .suboption1value = 60,
                          .suboption2 = 28,
                          .suboption2value = 9,
                          .enchant = 5};
    auto second = first;
    second.item_pk = second.equiped_type = 2;
    ownItems().AddItemList({first, second}, false);
    const auto perLevel = tables().GetItemOption(101, Common::eItemStat::eAttack)->EnchatPlusValue;
    EXPECT_EQ(ownItems().SoliderEquipItemStatValue(2),
              (CItemInventoryDataMgr::Stats{2.f * static_cast<float>(12 + 5 * perLevel), 0, 0, 120}));
}

TEST_F(Player, CraftingRemovesTheUsedItems) {
    CPlayerManager::GetInst().SetPlayerData(sampleData(), true);
    ownItems().AddNewStoneItem(SMaterialItemData{.item_pk = 21, .item_code = stone() + 1, .itemcount = 1});
    ownItems().ItemProduceAdd({.NewItem = {.item_pk = 14, .item_code = book + 1},
                               .DeleteItemDataList = {11},
                               .MaterialItemPK = 20,
                               .MaterialItemCount = 2,
                               .ChangeMoney = 70,
                               .MaterialItemPK2 = 21});
    EXPECT_THAT(keys(ownItems().MemItemDataList), ElementsAre(14));
    EXPECT_THAT(keys(ownItems().MemStoneLIst), ElementsAre(20));
    EXPECT_EQ(ownItems().GetStoneItem(20)->ItemCount, 2);
    EXPECT_EQ(player().Gold, 70);
}

TEST_F(Player, TowerResultShowsWhatWasWon) {
    auto data = sampleData();
    data.UserData.gold = 100;
    CPlayerManager::GetInst().SetPlayerData(data, true);
    EXPECT_EQ(CPlayerManager::GetInst().GetCenterFloor(10), 1);

    C2G_DESTINYTOWER_CLEAR_ACK ack{.DastinyTowerData = {.mapid = 3000010}, .Type = 4, .Value = 130};
    ack.EnterSoldierList.assign(7, {.soldier_pk = 2, .level = 4, .exp = 50, .transcend = 1});  // more than are shown
    ack.EnterSoldierList[0].soldier_pk = 99;
    CPlayerManager::GetInst().SetDestinyTowerAck(ack);
    EXPECT_EQ(dungeonRun().MemRewardData.MemRewardGold, 30);
    EXPECT_EQ(player().Gold, 130);
    const auto& shown = battle().MemSoldierInfo[0].value();
    EXPECT_EQ(std::tie(shown.maxLv, shown.OldExp, shown.NewExp), std::tuple(30, 0u, 50u));
    EXPECT_EQ(roster().FindSoldierPKData(2)->MemLevel2, 4);
    for (auto [topFloor, centre] : {std::pair(11, 11), {10, 10}, {9, 0}})
        EXPECT_EQ(CPlayerManager::GetInst().GetCenterFloor(topFloor), centre);
}

TEST_F(Player, AttendanceIsShownOnceADay) {
    for (auto [day, first] :
         {std::pair(2024y / 5 / 5, true), {2024y / 5 / 5, false}, {2024y / 6 / 5, true}, {2024y / 6 / 6, true}}) {
        Clock::date(sys_days(day));
        EXPECT_EQ(CPlayerManager::GetInst().CheckAttendance(), first);
    }
}

TEST_F(Player, AttendanceRewardIsTakenOnceADay) {
    player().ReturnNewState = 2;
    player().ReturnNewEndTime = noon(2024y / 7 / 1);
    CPlayerManager::GetInst().NewUserRewardNum = CPlayerManager::GetInst().ReturnUserRewardNum = 1;
    CPlayerManager::GetInst().NewUserRewardTime = noon(2024y / 5 / 5);
    for (auto [day, isReady] :
         {std::pair(2024y / 5 / 5, false), {2024y / 5 / 6, true}, {2024y / 6 / 5, true}, {2024y / 7 / 2, false}}) {
        CTimeManager::GetInst().SetServerTime(noon(day).ticks);
        EXPECT_EQ(CPlayerManager::GetInst().CheckNewUserNew(), isReady);
    }
    EXPECT_EQ(CPlayerManager::GetInst().ReturnUserRewardNum, -1);  // both rewards have ended
}

TEST(ContentSwitches, UseOneBitEach) {
    CContentOpenManager switches;
    switches.MemContentOpenList = std::int64_t(1) << 52;
    switches.MemEventOpenList = 1 << 14;
    for (int id = 1; id <= 64; ++id) {
        EXPECT_EQ(switches.CheckContentOpen(id), id == CContentOpenManager::NewQZOpen3);
        EXPECT_EQ(switches.CheckEventOpen(id), id == CContentOpenManager::Special_Shop);
    }
}
