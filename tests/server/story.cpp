#include "devserver/story.h"

#include "devserver/bots.h"
#include "devserver/drops.h"
#include "devserver/rules.h"
#include "tests/server/world.h"

namespace {
std::map<Deed, int> deeds;
const Counted countDeeds{[](World&, User&, Deed deed, int times, std::int32_t) { deeds[deed] += times; }};

struct ServerStory : ServerWorld {
    Key leader() const { return user().own().leadersoldier_pk; }
    C2G_DUNGEON_ENTER_ACK enter(std::int32_t stage = 1101001, Key friendUser = 0, std::vector<Key> team = {}) {
        return ask<C2G_DUNGEON_ENTER_ACK>(C2G_DUNGEON_ENTER_REQ{stage, friendUser, 0, 1, team});
    }
    C2G_REWARD_DUNGEON_CLEAR_ACK win(std::int32_t stage = 1101001, std::int8_t stars = 3) {
        return ask<C2G_REWARD_DUNGEON_CLEAR_ACK>(C2G_REWARD_DUNGEON_CLEAR_REQ{stage, stars, 50, 0, {leader()}, 1});
    }
    int wins() const { return user().data.DungeonDataList.at(0).clearcount; }
};
constexpr auto noSuchRun = ERR_NOT_FOUND_DUNGEON_REWARD_INFO;
}

TEST_F(ServerStory, AWinPaysWhatTheEntryPromised) {
    play("returning", {"cleared=0", "keys=500", "itemRoom=500"});
    deeds.clear();
    std::set<int> kinds;
    for (int run = 1; run <= 40; ++run) {
        const auto before = user();
        const auto info = enter().EnterInfo;
        EXPECT_EQ(received<C2G_KEY_LOAD_ACK>().KeyData.key_count, 500 - run);
        EXPECT_EQ(info.TotalMonsterDropGold, 60);
        EXPECT_EQ(user().own().gold, before.own().gold);

        const auto ack = win(1101001, run == 2 ? 3 : 1);
        kinds.insert(ack.RewardType);
        EXPECT_EQ(ack.RewardType, info.RewardType);
        EXPECT_EQ(ack.RewardGold, before.own().gold + 60 + (info.RewardType == 12 ? info.RewardValue : 0));
        EXPECT_EQ(ack.Soldier.soldier_code + ack.ItemData.item_code + ack.MaterialItem.item_code,
                  info.RewardType == 12 ? 0 : info.RewardValue);
        if (const auto* stack =
                find(before.data.MaterialItemDataList, &SMaterialItemData::item_pk, ack.MaterialItem.item_pk)) {
            EXPECT_EQ(ack.MaterialItem.itemcount, stack->itemcount + info.RewardCount);
        }
        EXPECT_EQ(ack.UserExp, before.own().exp + info.DungeonExp);
        EXPECT_EQ(ack.EnterSoldierList.at(0).exp, before.data.SoldierDataList[0].exp + info.DungeonExp);
        EXPECT_EQ(ack.ClearDungeon.clearcount, run);
        EXPECT_EQ(ack.Star_Count, run == 1 ? 1 : 3) << "a stage must keep its highest number of stars";
    }
    EXPECT_THAT(kinds, ElementsAre(1, 2, 3, 12));
    EXPECT_THAT(deeds, ElementsAre(std::pair(Deed::stageWon, 40), std::pair(Deed::monsters, 40 * 6)));
    EXPECT_EQ(win().Result, noSuchRun);
}

TEST_F(ServerStory, ANewSoldierCatchesUpWithTheTeam) {
    play("returning");
    const Key newest = user().data.SoldierDataList.back().soldier_pk;
    const auto levels = [&] {
        enter();
        const auto ack =
            ask<C2G_REWARD_DUNGEON_CLEAR_ACK>(C2G_REWARD_DUNGEON_CLEAR_REQ{1101001, 3, 50, 0, {leader(), newest}, 1});
        return std::pair(ack.EnterSoldierList.at(0).level, ack.EnterSoldierList.at(1).level);
    };
    EXPECT_EQ(levels(), std::pair(27, 20));  // was at level 1
    levels(), levels();
    EXPECT_EQ(levels(), std::pair(27, 26));
}

TEST_F(ServerStory, ABossDropsGold) {
    play("returning");
    constexpr int leftBoot = 1102005;  // has no companions
    EXPECT_EQ(enter(leftBoot).EnterInfo.TotalMonsterDropGold, 210);
}

TEST_F(ServerStory, AnEventAddsGoldOrExperience) {
    play();
    const auto usual = enter().EnterInfo;
    world->events = {{.eventtype = 0, .value = 0.5, .starttime = noon, .end_hour = 23},
                     {.eventtype = 1, .value = 2, .starttime = noon, .end_hour = 23}};
    const auto info = enter().EnterInfo;
    EXPECT_EQ(info.TotalMonsterDropGold, usual.TotalMonsterDropGold * 3 / 2);
    EXPECT_EQ(info.DungeonExp, usual.DungeonExp * 3);
    EXPECT_EQ(win().UserExp, user().own().exp);
}

TEST_F(ServerStory, EntriesAreChecked) {
    const struct {
        std::vector<std::string> player;
        std::int32_t stage;
        ERR_CODE result;
    } table[] = {{{}, 42, ERR_NOT_FOUND_DUNGEON_ID},
                 {{}, 7000001, ERR_NOT_FOUND_DUNGEON_ID},
                 {{}, 5000001, ERR_NOT_FOUND_DUNGEON_ID},
                 {{}, 1102011, ERR_SUCCESS},
                 {{}, 1101002, ERR_NOTCLEAR_DUNGEON},
                 {{}, 1100003, ERR_SUCCESS},
                 {{"cleared=1106010"}, 1201001, ERR_SUCCESS},
                 {{"cleared=1306009"}, 2101001, ERR_NOTCLEAR_DUNGEON},
                 {{"cleared=1306010"}, 2101001, ERR_SUCCESS},
                 {{"cleared=2101004"}, 2101005, ERR_SUCCESS},
                 {{"itemRoom=2"}, 1101001, ERR_ITEM_INVEN_OVER},
                 {{"itemRoom=3"}, 1101001, ERR_SUCCESS},
                 {{"soldierRoom=4"}, 1101001, ERR_SOLDIER_INVEN_OVER},
                 {{"keys=0"}, 1101001, ERR_DUNGEON_ENTER_KEY_LACK}};
    for (int number = 0; auto& [player, stage, result] : table) {
        play("past-tutorial", player, "Mira" + std::to_string(++number));
        EXPECT_EQ(enter(stage).Result, result) << number;
    }
    world->setTime(noon + 6min);
    EXPECT_EQ(enter(1101001, 0, {leader(), leader()}).Result, ERR_ENTER_WRONG_SOLDIER);
    EXPECT_EQ(enter(1101001, 0, {bots().front().pk + 1}).Result, ERR_ENTER_WRONG_SOLDIER);
    EXPECT_EQ(enter(1101001, bots().front().pk).Result, ERR_FRIEND_USEDUNGEON);
    EXPECT_EQ(enter().Result, 0) << "a key that was regained over time must be accepted";
    world->events = {{.eventtype = 64, .starttime = noon, .end_hour = 23}};
    EXPECT_EQ(enter().Result, 0) << "a free pass must make entering free";
}

TEST_F(ServerStory, ReportedWinsAreChecked) {
    play();
    enter(1100002);
    EXPECT_EQ(win(1101001).Result, noSuchRun);
    EXPECT_EQ(win(1100002, 0).Result, noSuchRun);
    EXPECT_EQ(win(1100002, 4).Result, noSuchRun);
    EXPECT_EQ(ask<C2G_REWARD_DUNGEON_CLEAR_ACK>(C2G_REWARD_DUNGEON_CLEAR_REQ{1100002, 3, 50, 0, {-1}, 1}).Result,
              noSuchRun);
    EXPECT_EQ(win(1100002).ClearDungeon.mapid, 1101002);
}

TEST_F(ServerStory, FriendsHelpToWinOnceADay) {
    play("returning");
    const auto hazel = user().data.AcceptFriendList.at(0).frienduser_pk;
    EXPECT_EQ(enter(1101001, hazel).FriendItemList.size(), 3u);
    EXPECT_TRUE(send(Message::of(C2G_REWARD_DUNGEON_CLEAR_REQ{1101001, 0, 50, hazel, {-1}, 2})).empty())
        << "a defeat must get no response";
    EXPECT_EQ(win().Result, noSuchRun);
    EXPECT_EQ(keys(), 17);

    for (const Key helper : {hazel, Key(-1)}) {
        EXPECT_EQ(enter(1101001, helper).Result, 0);
        EXPECT_EQ(win().NextTime, helper == hazel ? DateTime(2024, 5, 2) : DateTime());
        EXPECT_EQ(enter(1101001, helper).Result, ERR_FRIEND_USEDUNGEON);
    }
    world->setTime(noon + 12h);
    for (const Key helper : {hazel, Key(-1)}) EXPECT_EQ(enter(1101001, helper).Result, 0);
}

TEST_F(ServerStory, RequestsRepeatedAfterAReconnectCountOnce) {
    play("returning");
    enter();
    enter();
    enter();
    EXPECT_EQ(keys(), 15);
    const auto entered = session.outbox;
    for (int breaks = 0; breaks < 2; ++breaks) {
        restart(noon);
        reconnect();
        EXPECT_EQ(receivedIds().back(), PACKET::C2G_SERVER_HEARTBEAT_REQ);
        enter();
        enter();
        EXPECT_EQ(session.outbox, entered);
        pong();
    }
    EXPECT_EQ(keys(), 15);

    const auto won = encode(win());
    reconnect();
    EXPECT_EQ(encode(win()), won);
    EXPECT_EQ(wins(), 2);
    ask<C2G_USER_DATA_ACK1>(C2G_USER_DATA_REQ{2});
    EXPECT_TRUE(received<C2G_USER_DATA_ACK3>().SoldierDataList.empty());
    pong();
    EXPECT_EQ(win().Result, noSuchRun);
}

TEST_F(ServerStory, EqualRequestsAfterTheHeartbeatAreNew) {
    play("returning");
    enter();
    reconnect();
    pong();  // ends the reconnect without a repeated entry: the game was closed during the battle
    enter();
    EXPECT_EQ(keys(), 16);

    win();
    enter();
    reconnect();  // the second win never arrived, and is equal to the first
    win();
    pong();
    EXPECT_EQ(wins(), 3);
    reconnect();  // the next entry didn't arrive either
    enter();
    EXPECT_EQ(keys(), 14);
}

TEST_F(ServerStory, RepeatsDontTurnTheClockBack) {
    play();
    enter();
    world->setTime(noon + 7min);
    reconnect();
    enter();
    EXPECT_EQ(received<C2G_KEY_LOAD_ACK>().ServerTime, world->now);
    EXPECT_EQ(received<C2G_KEY_LOAD_ACK>().KeyData.key_count, 10);
}

TEST_F(ServerStory, EveryStageHasItsRewards) {
    play();
    change([&](User& user) {
        for (auto& stage : tables().MemDungeonBaseData)
            for (int run = 0; run < 10 && Story::isStage(stage.DungeonID); ++run) {
                const auto reward = drawStoryReward(world->dice, stage.DungeonID);
                EXPECT_GT(reward.amount, 0);
                EXPECT_NO_THROW(grant(*world, user, reward)) << stage.DungeonID;
            }
    });
}

TEST_F(ServerStory, StarGoalsPayOnce) {
    play("past-tutorial", {"cleared=1101005"});
    const auto claim = [&](int goal) { return ask<C2G_STAR_REWARD_ACK>(C2G_STAR_REWARD_REQ{goal}).Result; };
    EXPECT_EQ(claim(102), ERR_DUNGEON_STARCOUNT_NEED3);
    EXPECT_EQ(claim(201), ERR_DUNGEON_STARCOUNT_NEED3) << "stars from stages must not count for the arena";
    EXPECT_EQ(claim(51), ERR_NOFIND_REWARD);
    EXPECT_EQ(claim(101), 0);
    EXPECT_EQ(received<C2G_MAILBOX_LOAD_ACK>().Mail.back().rewardcode, 4030);
    EXPECT_EQ(claim(101), ERR_TRDATA_REWARD_ALREADYGET);
    load();
    const auto goals = received<C2G_USER_DATA_ACK2>().StarConditionList;
    EXPECT_EQ(goals.size(), 36u);
    EXPECT_EQ(std::ranges::count(goals, 2, &SStarCondition::state), 1);
}

TEST_F(ServerStory, BoardsRiseUpToThePlayersLevel) {
    play("past-tutorial", {"level=3", "gold=3500"});
    const auto raise = [&](std::int8_t board) { return ask<C2G_BOARD_LEVELUP_ACK>(C2G_BOARD_LEVELUP_REQ{board}); };
    EXPECT_EQ(raise(1).ChangeMoney, 2500);
    EXPECT_EQ(raise(1).BoardLevel, 3);
    EXPECT_EQ(load().UserData.boardlevel_def, 3);
    EXPECT_EQ(raise(1).Result, ERR_BOARD_LEVELMAX2);
    EXPECT_EQ(raise(2).Result, ERR_USER_WANT_MONEY);
    EXPECT_EQ(raise(3).Result, ERR_BOARD_CHANGE_NOTINBOARD);
    change([](User& user) {
        user.own().level = 50;
        user.own().boardlevel_atk = 40;
    });
    EXPECT_EQ(raise(0).Result, ERR_BOARD_LEVELMAX);
}
