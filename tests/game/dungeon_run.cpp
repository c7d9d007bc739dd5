// Progress through the story, and how the server's responses affect a run through a stage.
#include "features/dungeon/dungeon_data_mgr.h"
#include "features/quest/event_manager.h"
#include "features/quest/star_data_manager.h"
#include "features/raid/raid_data_manager.h"
#include "features/social/friend_manager.h"
#include "player/content_open_manager.h"
#include "player/item_inventory_data_mgr.h"
#include "player/soldier_data_manager.h"
#include "tests/game/lobby.h"

namespace {
struct StoryRun : Lobby {
    static void setClearedStages(const std::vector<int>& stages) {
        player().MemClearDungoenData.clear();
        for (int stage : stages)
            player().MemClearDungoenData.add(
                stage, dungeons().DungeonClearListParsing(dungeons().ClearDungoenDataSetting(1, stage)));
        dungeons().ClearDungeonSetting();
    }
};
}

TEST_F(StoryRun, HighestClearedStageUnlocksTheNext) {
    const struct {
        std::vector<int> stages;
        std::array<std::uint32_t, 4> lastAndNext;  // for each of the two worlds
        int difficulty;
    } cases[] = {
        {{1100001}, {1101001, 1101002, 2101001, 2101002}, 0},
        {{1101001, 1101004, 1101002}, {1101004, 1101005, 2101001, 2101002}, 0},
        {{1101004, 1999999}, {1101004, 1101005, 2101001, 2101002}, 0},  // 1999999 isn't in the tables
        {{1102003, 1102011, 5000111}, {1102003, 1102004, 2101001, 2101002}, 0},
        {{1301001, 1106010}, {1301001, 1301002, 2101001, 2101002}, 2},
        {{1406010, 1406009}, {1406010, 1301002, 2101001, 2101002}, 3},  // no stage follows: MemNextStageNum is kept
        {{1106010, 2101005, 2101001}, {1106010, 1106011, 2101005, 2101006}, 0},
        {{}, {0, 1101001, 2101001, 2101002}, 0},  // another player, who has cleared no stage
    };
    for (auto& one : cases) {
        SCOPED_TRACE(fmt::format("cleared stages {}", one.stages));
        setClearedStages(one.stages);
        EXPECT_EQ((std::array{dungeons().LastDungeon, dungeons().MemNextStageNum, dungeons().LastDungeon2,
                              dungeons().MemNextStageNum2}),
                  one.lastAndNext);
        EXPECT_EQ(dungeons().SeverDifficultType, one.difficulty);
    }
    EXPECT_EQ(dungeons().NextStage(1306010), 1401001u);

    for (bool open : {true, false}) {
        CContentOpenManager::GetInst().MemContentOpenList = open ? -1 : 0;  // false: the server locks "Very hard"
        EXPECT_EQ(dungeons().NextOpenStage(1306010), open ? 1401001u : 0);
        EXPECT_EQ(dungeons().NextOpenStage(1206010), 1301001u);
    }
}

TEST_F(StoryRun, HellStageIsAnnouncedWhenItIsReached) {
    setClearedStages({1102009});
    EXPECT_EQ(dungeons().HellDungeonMapID(), 0u);
    setClearedStages({1104003});
    dungeons().HellDungeonOpenEffect();
    EXPECT_EQ(dungeons().OpenHellDungeonID, 1102011u);
    EXPECT_TRUE(windows.waiting("CGUIHellDungeonOpenEftWin"));
}

TEST_F(StoryRun, DifficultiesUnlockInOrderAndEventStagesHaveDailyLimits) {
    dungeons().SeverDifficultType = 0;
    dungeons().MaxStage = 60;
    dungeons().ClearCount = 58;
    for (int reached : {1, 2, 2}) {
        dungeons().DifficultUnLock();
        EXPECT_EQ(dungeons().SeverDifficultType, reached);
    }
    events().MemEventDungeon.DunClearCnt = {2, 3, 0, 0};
    for (auto [stage, canEnter] : {std::pair(5000113u, true), {5000122, false}, {5000124, true}, {1101001, true}}) {
        dungeonRun().SelectDungeon = stage;
        EXPECT_EQ(dungeons().CheckEventDunCnt(), canEnter) << "stage " << stage;
    }
    events().DestroyInst();
}

TEST_F(StoryRun, EnteringAStageDeterminesItsReward) {
    // The pieces are event coins. The server sends what they are worth together, here 7. Each is worth 1 in an easy
    // stage, 2 in a normal one, and so on.
    const struct {
        std::uint32_t stage;
        int type;
        std::array<int, 4> codeAmountTicketsPieces;
    } cases[] = {{1101001, 12, {0, 500, 0, 7}},
                 {1201001, 1, {500, 0, 0, 3}},
                 {5000111, 3, {500, 4, 0, 0}},
                 {1301001, 14, {500, 4, 4, 2}}};  // tickets leave the other values unchanged
    for (auto& one : cases) {
        dungeonRun().SelectDungeon = one.stage;
        receive(C2G_DUNGEON_ENTER_ACK{.EnterInfo = {.DropGoldInfo = {{1, 3, 12}, {2, 3, 20}},
                                                    .RewardType = one.type,
                                                    .RewardValue = 500,
                                                    .RewardCount = 4,
                                                    .AurelPiece = 7}});
        const auto& got = dungeonRun().MemRewardData;
        EXPECT_EQ((std::array{int(got.MemRewardCode), got.MemRewardGold, got.MemDG_Ticket, got.MemAurelPiece}),
                  one.codeAmountTicketsPieces);
    }
    EXPECT_EQ(dungeonRun().MemRewardData.GetDrapMoney(2, 3), 20);
    EXPECT_EQ(dungeonRun().MemRewardData.GetDrapMoney(2, 4), 0);
    EXPECT_TRUE(frames().ChangingScene());  // starts at once, since no formation window is open
}

TEST_F(StoryRun, BorrowedSoldierHasNoItemsOfThePreviousOne) {
    receive(C2G_DUNGEON_ENTER_ACK{.FriendItemList = {{.item_pk = 901, .item_code = 10001, .equiped_type = 1}}});
    receive(C2G_DUNGEON_ENTER_ACK{.FriendItemList = {{.item_pk = 902, .item_code = 20001, .equiped_type = 2}}});
    const auto worn = ownItems().GetChrEquipItemData(-1);
    EXPECT_FALSE(worn[0] || ownItems().GetAllItem(901));
    ASSERT_TRUE(worn[1]);
    EXPECT_EQ(worn[1]->ItemPk, 902);
}

TEST_F(StoryRun, RewardsOfAStageAreTotals) {
    friends().MyFriendListServerDataSetting({{.frienduser_pk = 77}});
    const auto fighter = roster().FindSoldierPKData(roster().MemLeaderServerID);
    const int enchant = fighter->MemLevel, tickets = player().DG_Ticket;
    const SSoldierData grown{.soldier_pk = fighter->MemServerId, .level = 33, .exp = 99999};
    setClearedStages({});
    receive(C2G_REWARD_DUNGEON_CLEAR_ACK{.RewardGold = 555,
                                         .Soldier = {.soldier_pk = 800, .soldier_code = 2081, .level = 1},
                                         .ItemData = {.item_pk = 801, .item_code = 10001},
                                         .MaterialItem = {.item_pk = 802, .item_code = 50003, .itemcount = 6},
                                         .EnterSoldierList = {{.soldier_pk = 12345}, grown},
                                         .ClearDungeon = {.dungeon_pk = 5, .mapid = 1101001, .star = 2},
                                         .Friend_PK = 77,
                                         .NextTime = DateTime(2024, 5, 2),
                                         .UserLevel = 28,
                                         .UserExp = 4321,
                                         .Star_Count = 2,
                                         .RaidCreate = 1,
                                         .RaidRoomInfo = {.BC = 9}});
    EXPECT_EQ(std::tie(player().Gold, player().Level, player().Exp, player().DG_Ticket),
              std::tuple(555, 28, 4321, tickets));
    EXPECT_EQ(std::tie(fighter->MemLevel2, fighter->MemLevel), std::tuple(33, enchant));
    EXPECT_TRUE(roster().FindSoldierData(800) && ownItems().SearchItem(801));
    EXPECT_EQ(ownItems().GetStoneItemCount(50003), 6);
    EXPECT_EQ(dungeons().MemNextStageNum, 1101002u);
    EXPECT_EQ(friends().myFriend(77)->FriendRent, DateTime(2024, 5, 2));
    EXPECT_EQ(stars().GetStarCnt(Common::eStarType::Dungeon), 2);
    EXPECT_EQ(CRaidDataManager::GetInst().GetRaidBossID, 9);

    receive(C2G_ANCIENTTEMPLE_REWARD_ACK{.RewardGold = 600, .EnterSoldierList = {grown}});
    EXPECT_EQ(std::tie(player().Gold, fighter->MemLevel), std::tuple(600, 0));  // this one also sets the enchant level
}
