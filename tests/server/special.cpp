// The weekly dungeons, the towers and the hell stages.
#include "data/entry_keys.h"
#include "data/weekly_hours.h"
#include "tests/server/world.h"

namespace {
constexpr auto noSuchRun = ERR_NOT_FOUND_DUNGEON_REWARD_INFO;
// `haylofts` opens on Tuesdays, `shrineOfFlame` on Mondays.
constexpr std::int32_t haylofts = 4000201, shrineOfFlame = 4000502;

struct Special : ServerWorld {
    Key leader() const { return user().own().leadersoldier_pk; }
    C2G_ANCIENTTEMPLE_ENTER_ACK enterWeekly(std::int32_t stage) {
        return ask<C2G_ANCIENTTEMPLE_ENTER_ACK>(C2G_ANCIENTTEMPLE_ENTER_REQ{stage});
    }
    C2G_ANCIENTTEMPLE_REWARD_ACK winWeekly(std::int32_t stage) {
        return ask<C2G_ANCIENTTEMPLE_REWARD_ACK>(C2G_ANCIENTTEMPLE_REWARD_REQ{stage, {leader()}, 60, 1});
    }
    C2G_ANCIENTTEMPLE_OPEN_ACK open(int number) {
        return ask<C2G_ANCIENTTEMPLE_OPEN_ACK>(C2G_ANCIENTTEMPLE_OPEN_REQ{number});
    }
    C2G_DESINTY_TOWER_ENTER_ACK enterFloor(int floor) {
        return ask<C2G_DESINTY_TOWER_ENTER_ACK>(C2G_DESINTY_TOWER_ENTER_REQ{7000000 + floor});
    }
    C2G_DESTINYTOWER_CLEAR_ACK winFloor() {
        return ask<C2G_DESTINYTOWER_CLEAR_ACK>(C2G_DESTINYTOWER_CLEAR_REQ{true, {leader()}, 60});
    }
    int enterHell(std::int32_t stage) {
        return ask<C2G_DUNGEON_ENTER_ACK>(C2G_DUNGEON_ENTER_REQ{.DungeonID = stage, .Check = 1}).EnterInfo.MapID
                   ? 0
                   : received<C2G_DUNGEON_ENTER_ACK>().Result;
    }
    int winHell(std::int32_t stage) {
        enterHell(stage);
        return ask<C2G_REWARD_DUNGEON_CLEAR_ACK>(C2G_REWARD_DUNGEON_CLEAR_REQ{stage, 3, 60, 0, {leader()}, 1}).Result;
    }
};
}

TEST(WeeklyHours, StateFollowsFromOpeningHoursAndPayments) {
    using namespace WeeklyHours;
    const CDailyDungeon row{
        .eDay = {1, 1, 4, 7, 0}, .OpenTime = {10, 20, 10, 22, 0}, .CloseTime = {12, 22, 12, 26, 0}, .InjurtTime = 60};
    const auto on = [](int day, int hour, int minute = 0) {
        return DateTime(2024, 5, day, hour, minute);
    };  // the 6th is a Monday
    const struct {
        DateTime now, paid;
        int is;
        DateTime until;
        float left;
    } cases[] = {{on(6, 9), {}, WeeklyHours::State::closed, on(6, 10), 0},
                 {on(6, 10), {}, WeeklyHours::State::open, on(6, 12), 1},
                 {on(6, 11, 30), on(6, 23), WeeklyHours::State::open, on(6, 12), 0.25},
                 {on(6, 12), {}, WeeklyHours::State::closed, on(6, 20), 0},
                 {on(6, 12), on(6, 12, 45), WeeklyHours::State::paid, on(6, 12, 45), 0.75},
                 {on(6, 22), on(6, 21), WeeklyHours::State::closed, on(9, 10), 0},
                 {on(13, 1), {}, WeeklyHours::State::open, on(13, 2), 0.25},  // open since Sunday
                 {on(13, 2), {}, WeeklyHours::State::closed, on(13, 10), 0}};
    for (auto& [now, paid, is, until, left] : cases) {
        const auto state = stateAt(row, now, paid);
        EXPECT_EQ(std::tuple(+state.status, state.until, state.fractionLeft), std::tuple(is, until, left)) << now.ticks;
    }
    const CDailyDungeon never{.eDay = {0, 0, 0, 0, 0}};
    EXPECT_FALSE(hoursAt(never, on(6, 9)));
    EXPECT_EQ(stateAt(never, on(6, 9), on(6, 10)).status, WeeklyHours::State::paid);
}

TEST_F(Special, WeeklyDungeonsOpenAtTheirHours) {
    restart(DateTime(2024, 5, 6, 12));  // a Monday
    play("returning", {"keys=500"});
    EXPECT_EQ(enterWeekly(haylofts).Result, ERR_DAILYDUNGEON_NOEXIST_OPENDUNGEON);
    EXPECT_EQ(enterWeekly(1101001).Result, ERR_DAILYDUNGEON_NOEXCEL);
    EXPECT_EQ(winWeekly(shrineOfFlame).Result, noSuchRun);
    const auto before = user();
    const auto info = enterWeekly(shrineOfFlame).EnterInfo;
    EXPECT_EQ(keys(), 500 - 4);
    EXPECT_THAT(info.Drop_ItemCode, testing::AllOf(testing::Ge(50061), testing::Le(50064)))
        << "the shrine of flame must drop a flame gem";
    EXPECT_EQ(winWeekly(haylofts).Result, noSuchRun);
    const auto won = winWeekly(shrineOfFlame);
    EXPECT_TRUE(find(session.outbox, &Message::id, PACKET::C2G_UPDATE_ACHIEVEMEN_ACK))
        << "the victory must count for an achievement";
    EXPECT_EQ(won.MaterialItem.item_code, info.Drop_ItemCode);
    EXPECT_EQ(won.RewardGold, before.own().gold + 4 * 100);
    EXPECT_EQ(won.EnterSoldierList.at(0).enchant, before.data.SoldierDataList[0].enchant);
    EXPECT_GT(won.UserExp, before.own().exp);
    EXPECT_EQ(winWeekly(shrineOfFlame).Result, noSuchRun);

    enterWeekly(shrineOfFlame);
    send(Message::of(C2G_ANCIENTTEMPLE_REWARD_REQ{shrineOfFlame, {}, 9, 2}));  // a defeat, which gets no response
    EXPECT_FALSE(find(session.outbox, &Message::id, PACKET::C2G_ANCIENTTEMPLE_REWARD_ACK));
    EXPECT_EQ(winWeekly(shrineOfFlame).Result, noSuchRun);
}

TEST_F(Special, TicketsOpenAWeeklyDungeonForAnHour) {
    restart(DateTime(2024, 5, 6, 23, 30));
    play("returning", {"tickets=1", "keys=50"});
    EXPECT_EQ(open(9).Result, ERR_DAILYDUNGEON_NOEXCEL);
    EXPECT_EQ(open(5).Result, ERR_DAILYDUNGEON_EXIST_OPENDUNGEON);
    const auto opened = open(3);
    EXPECT_EQ(std::tuple(opened.Map_Index, opened.CloseTime, opened.Change_DGTICKET),
              std::tuple(3, world->now + 1h, 0));
    EXPECT_EQ(receivedIds().front(), PACKET::C2G_USER_DATA_ANCIENTTEMPLE_ACK)
        << "the open dungeons must be sent before the response";
    EXPECT_EQ(open(3).Result, ERR_DAILYDUNGEON_EXIST_OPENDUNGEON);
    EXPECT_EQ(open(4).Result, ERR_USER_WANT_DG_TICKET);

    restart(world->now + 45min);
    reconnect();
    EXPECT_EQ(received<C2G_USER_DATA_ANCIENTTEMPLE_ACK>().AnCientTempleList.at(0).closetime, opened.CloseTime);
    EXPECT_EQ(enterWeekly(4000303).Result, 0);
    const auto lantern = enterWeekly(4000301).EnterInfo.Drop_ItemCode;
    EXPECT_EQ(lantern, 9023);
    world->setTime(world->now + 15min);
    EXPECT_EQ(enterWeekly(4000301).Result, ERR_DAILYDUNGEON_NOEXIST_OPENDUNGEON);
    EXPECT_EQ(winWeekly(4000301).Soldier.soldier_code, lantern)
        << "a player who is inside when the dungeon closes must be able to finish";
    change([&](User& me) { grant(*world, me, {Goods::tickets, 1}); });
    EXPECT_EQ(open(3).Result, 0);
    EXPECT_EQ(enterWeekly(4000301).Result, 0) << "another ticket must open the same dungeon again";
}

TEST_F(Special, TowerFloorsAreWonOnceForTheirPrize) {
    play("returning", {"floors=0", "keys=500", "soldierRoom=200", "itemRoom=200"});
    EXPECT_EQ(enterFloor(99).Result, ERR_NOT_FOUND_DUNGEON_ID);
    EXPECT_EQ(enterFloor(1100001).Result, ERR_NOT_FOUND_DUNGEON_ID)
        << "a stage of the story must not be entered as a floor of the tower";
    std::map<int, int> prizes;
    for (int floor = 1; floor <= 30; ++floor) {
        EXPECT_EQ(enterFloor(floor + 1).Result, floor == 30 ? ERR_NOT_FOUND_DUNGEON_ID : ERR_NOTCLEAR_DUNGEON);
        const auto before = user().own();
        const auto info = enterFloor(floor).Info;
        EXPECT_EQ(info.TotalMonsterDropGold, 0);
        const auto won = winFloor();
        EXPECT_EQ(won.DastinyTowerData.mapid, 7000000 + floor);
        ++prizes[won.Type];
        const auto& own = user().own();
        const int totals[] = {own.gold, own.honor, own.cash};
        if (won.Type >= 4)
            EXPECT_EQ(won.Value, totals[won.Type - 4]);
        else
            EXPECT_EQ(won.SoldierData.soldier_code + won.ItemData.item_code + won.MaterialItem.item_code,
                      info.RewardValue);
        if (won.Type == 4) {
            EXPECT_EQ(own.gold, before.gold + info.RewardValue);
        }
        EXPECT_EQ(enterFloor(floor).Result, ERR_DESTINYTOWER_REPETITION_ENTER);
        EXPECT_EQ(winFloor().Result, noSuchRun);

        // The game's window must show the same prize.
        const auto& shown = *tables().GetDungeonBaseData(7000000 + floor);
        const auto* prize = tables().GetMailRewardData(tables().GetDungeonMonsterDB(7000000 + floor)[0]->MemGachaCode);
        ASSERT_TRUE(prize) << floor;
        EXPECT_EQ(shown.Story.localized(), prize->Text.localized()) << floor;
        EXPECT_EQ(std::int64_t{shown.MemCharReward.at(0)}, prize->IconNumber) << floor;
    }
    EXPECT_THAT(prizes, ElementsAre(std::pair(1, 3), std::pair(2, 6), std::pair(3, 6), std::pair(4, 6), std::pair(5, 6),
                                    std::pair(6, 3)));
}

TEST_F(Special, RepeatedRequestsCountOnce) {
    restart(DateTime(2024, 5, 6, 12));
    play("returning", {"floors=0", "keys=50"});
    const auto again = [&](auto request) {
        request();
        const auto before = encode(user().data);
        reconnect();
        EXPECT_EQ(request(), 0);
        pong();
        auto data = user().data;
        data.UserData.last_access_time = decode<C2G_USER_DATA_ACK>(before).UserData.last_access_time;
        EXPECT_EQ(encode(data), before);
    };
    again([&] { return enterWeekly(shrineOfFlame).Result; });
    again([&] { return winWeekly(shrineOfFlame).Result; });
    again([&] { return enterFloor(1).Result; });
    again([&] { return winFloor().Result; });
}

TEST_F(Special, EventsMakeTheirKindOfStagesFree) {
    play("returning", {"floors=0", "keys=50"});
    world->events = {{.eventtype = 63, .value = 1, .starttime = noon, .end_hour = 23}};
    enterFloor(1);
    EXPECT_EQ(keys(), 50);
    const auto runs = [&](EVENT_TYPE event) { return world->event(event) != nullptr; };
    EXPECT_EQ(std::pair(entryKeys(7000001, runs), entryKeys(1101001, runs)), std::pair(0, 1));
    EXPECT_EQ(entryKeys(7000001, [](auto) { return false; }), 2);
    for (auto [event, stage] : {std::pair(61, 1101005), {65, 4000101}, {66, 5000001}}) {
        world->events[0].eventtype = static_cast<std::int16_t>(event);
        EXPECT_EQ(std::pair(entryKeys(stage, runs), entryKeys(7000001, runs)), std::pair(0, 2)) << event;
    }
}

TEST_F(Special, HellStagesFollowTheirBossesAndHaveDailyTries) {
    play("returning",
         {"keys=500", "itemRoom=300", "soldierRoom=300", "cash=50", "boughtCash=100", "vip=0", "cleared=1104009"});
    EXPECT_EQ(enterHell(1104011), ERR_NOTCLEAR_DUNGEON);
    EXPECT_EQ(enterHell(5000001), ERR_NOT_FOUND_DUNGEON_ID)
        << "a stage of the crusade must not be entered as a hell stage";
    const int stars = user().data.StarData.dungeon_count;
    for (int i = 0; i < 3; ++i) EXPECT_EQ(winHell(1102011), 0);
    EXPECT_EQ(enterHell(1102011), ERR_DAILY_DUNGEON_MAX_ENTER);
    EXPECT_EQ(user().data.StarData.dungeon_count, stars);

    const auto again = [&] { return ask<C2G_HELL_DUNGEON_INIT_ACK>(C2G_HELL_DUNGEON_INIT_REQ{1}); };
    const auto first = again();
    EXPECT_EQ(std::tuple(first.ChangeCash, first.NextSpendCash, first.HallInitCount), std::tuple(20, 60, 1));
    EXPECT_EQ(again().Result, ERR_HELLKEY_ALLCOUNT) << "a reset must be refused while all tries are left";
    EXPECT_EQ(winHell(1102011), 0);
    EXPECT_EQ(again().NextSpendCash, 90);
    for (int i = 0; i < 3; ++i) winHell(1102011);
    EXPECT_EQ(again().Result, ERR_USER_WANT_CASH);
    world->setTime(noon + 24h);
    EXPECT_EQ(received<C2G_DAILY_CLEAR_INFO_ACK>().HellInitSpend, 30);
    EXPECT_EQ(enterHell(1102011), 0);
}

TEST_F(Special, VevuvesClosedTowerStillPaysForStars) {
    play();
    EXPECT_EQ(ask<C2G_VEVUVE_TOWER_START_ACK>(C2G_VEVUVE_TOWER_START_REQ{{leader()}}).Result,
              ERR_VEVUVE_TOWER_BLOCK_PAUSETIME);
    const auto claim = [&](int goal) {
        return ask<C2G_VEVUVE_TOWER_REWARD_ACK>(C2G_VEVUVE_TOWER_REWARD_REQ{goal, 1}).Result;
    };
    EXPECT_EQ(claim(5001), ERR_DUNGEON_STARCOUNT_NEED3);
    EXPECT_EQ(claim(5002), ERR_TRDATA_REWARD_ALREADYGET);
    EXPECT_EQ(claim(1), ERR_NOFIND_REWARD);
    EXPECT_TRUE(ask<C2G_VEVUVE_TOWER_RANKING_ACK>(C2G_VEVUVE_TOWER_RANKING_REQ{}).TopRankList.empty());
}
