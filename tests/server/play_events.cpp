#include "data/shop_rules.h"
#include "devserver/calendar.h"
#include "devserver/rules.h"
#include "tests/server/world.h"

namespace {
using Update = C2G_PLAY_EVENT_UPDATE_ACK;
constexpr auto alreadyTaken = ERR_TRDATA_REWARD_ALREADYGET;

struct ServerPlayEvents : ServerWorld {
    void SetUp() override { play("returning", {"mails=0", "keys=200", "itemRoom=200", "soldierRoom=200"}); }

    std::size_t mails() const { return mailList(*world, user()).Mail.size(); }
    C2G_PLAY_EVENT_LOAD_ACK state() {
        load();
        return received<C2G_PLAY_EVENT_LOAD_ACK>();
    }
    void startExchange(float code) {
        world->events = {{.eventtype = 5, .value = code, .starttime = world->now, .end_hour = 24}};
    }

    C2G_DUNGEON_ENTER_ACK enter(std::int32_t stage) {
        return ask<C2G_DUNGEON_ENTER_ACK>(C2G_DUNGEON_ENTER_REQ{stage, 0, 0, 1, {}});
    }
    int win(std::int32_t stage) {  // returns the coins promised on entry
        const int coins = enter(stage).EnterInfo.AurelPiece;
        EXPECT_EQ(ask<C2G_REWARD_DUNGEON_CLEAR_ACK>(C2G_REWARD_DUNGEON_CLEAR_REQ{stage, 3, 50, 0, {}, 1}).Result, 0);
        return coins;
    }
    auto spin() { return ask<C2G_PLAY_EVENT_SPIN_ROLLETE_ACK>(C2G_PLAY_EVENT_SPIN_ROLLETE_REQ{1}); }
    int trade(int row) {
        return ask<C2G_PLAY_EVENT_AUREL_PIECE_REWARD_ACK>(C2G_PLAY_EVENT_AUREL_PIECE_REWARD_REQ{row}).Result;
    }
    int level(int of) { return ask<C2G_PLAY_EVENT_LEVEL_UP_REWARD_ACK>(C2G_PLAY_EVENT_LEVEL_UP_REWARD_REQ{of}).Result; }
    int goal(std::uint8_t id) {
        return ask<C2G_PLAY_EVENT_DUNGEON_REWARD_ACK>(C2G_PLAY_EVENT_DUNGEON_REWARD_REQ{id}).Result;
    }
    int growth(std::uint8_t of) { return ask<C2G_GROW_PACKAGE_REWARD_ACK>(C2G_GROW_PACKAGE_REWARD_REQ{of}).Result; }
};
}

TEST_F(ServerPlayEvents, TheWheelCostsPointsAndHasADailyLimit) {
    EXPECT_NE(spin().Result, 0);
    change([&](User& user) { count(*world, user, Deed::stageWon, 6, 1101001); });
    for (int spins = 1; spins <= 5; ++spins) {
        EXPECT_EQ(spin().Buy_count, spins);
        EXPECT_EQ(receivedIds().front(), packetOf<Update>);
        EXPECT_EQ(received<Update>().value, 60 - 10 * spins);
    }
    EXPECT_EQ(spin().Result, ERR_PLAY_EVENT_ROULETTE_NO_COUNT_TODAY);
    EXPECT_EQ(mails(), 5u);

    session.outbox.clear();
    world->setTime(noon + 13h);
    EXPECT_EQ(received<C2G_PLAY_EVENT_LOAD_ACK>().Roulette.count, 10);
    EXPECT_THAT(receivedIds(), testing::Contains(PACKET::C2G_PROCESS_EVENT_ACK));
    EXPECT_EQ(spin().Buy_count, 1);
}

TEST_F(ServerPlayEvents, CoinsBuyEachGiftOnceInAnExchange) {
    EXPECT_EQ(win(1101001), 0);
    EXPECT_EQ(trade(1), ERR_PLAY_EVENT_END);
    startExchange(1001);
    enter(1101001);  // this one is never won
    const int coins = win(1101001) + win(1101002);
    EXPECT_EQ(state().AurelPiece.count, coins);
    EXPECT_NE(trade(6), 0);
    EXPECT_EQ(trade(7), ERR_NOFIND_REWARD);
    EXPECT_EQ(trade(1), 0);
    EXPECT_EQ(received<Update>().value, coins - 10);
    EXPECT_EQ(trade(1), alreadyTaken);
    EXPECT_EQ(mails(), 1u);
    EXPECT_EQ(state().AurelPiece.rewardInfo.at(5).state, 0);

    for (auto [days, result] : {std::pair(25, alreadyTaken), {32, ERR_ITEM_NOTENOUGH_COUNT}}) {  // May 26, June 2
        world->setTime(noon + days * 24h);
        startExchange(1001);
        EXPECT_EQ(trade(1), result) << "a new exchange must begin each month, and not earlier";
    }

    startExchange(1002);
    enter(1101001);
    EXPECT_THAT(receivedIds(), testing::Contains(PACKET::C2G_EC_NTF));
    EXPECT_EQ(state().AurelPiece.count, 0);
    EXPECT_EQ(state().AurelPiece.rewardInfo.at(0).state, 0);
}

TEST_F(ServerPlayEvents, OldEventCoinsKeepTheirExchange) {
    // The server adds the month times 10000, and it is May. So it stores 1001, as in older saves, which lack the month.
    startExchange(1001 - 5 * 10000);
    const int coins = win(1101001);
    EXPECT_GT(coins, 0);
    startExchange(1001);
    EXPECT_EQ(state().AurelPiece.count, coins);
}

TEST_F(ServerPlayEvents, ExchangeResetsAfterALongAbsence) {
    startExchange(1001);
    EXPECT_GT(win(1101001), 0);
    world->setTime(noon + 364 * 24h);  // in a week that belongs to May: the exchange has the same number again
    startExchange(1001);
    EXPECT_EQ(state().AurelPiece.count, 0);
}

TEST_F(ServerPlayEvents, LevelRewardsAreAnnouncedAndPaidOnce) {
    EXPECT_EQ(level(30), ERR_PLAY_EVENT_LEVEL_UP_REWARD);
    EXPECT_EQ(level(6), ERR_NOFIND_REWARD);
    change([](User& user) { user.own().level = 30; });
    EXPECT_EQ(received<Update>().level_event_type, 30);
    EXPECT_EQ(received<Update>().level_event_state, 1);
    EXPECT_EQ(level(30), 0);
    EXPECT_EQ(received<Update>().level_event_state, 2);
    restart(noon);
    reconnect();
    EXPECT_EQ(level(30), alreadyTaken);
    EXPECT_EQ(mails(), 1u);
}

TEST_F(ServerPlayEvents, FestivalStagesCountWinsButNoStars) {
    const auto stars = user().data.StarData.dungeon_count;
    for (const int stage : {5000121, 5000122, 5000123}) win(stage);
    EXPECT_EQ(received<C2G_PLAY_EVENT_UPDATE_DUNGEON_ACK>().Dungeon.dungeon2, 3);
    EXPECT_EQ(enter(5000121).Result, ERR_PLAY_EVENT_DUNGEON_BASE_NULL);
    EXPECT_EQ(goal(51), ERR_DUNGEON_STARCOUNT_NEED3);
    win(5000111);
    EXPECT_EQ(user().data.StarData.dungeon_count, stars);
    EXPECT_EQ(goal(101), ERR_NOFIND_REWARD);
    EXPECT_EQ(goal(51), 0);
    EXPECT_EQ(goal(51), alreadyTaken);
    EXPECT_EQ(mails(), 1u);

    world->setTime(noon + 13h);
    EXPECT_EQ(enter(5000121).Result, 0);
    change([](User& user) { user.flags.PlayEventFlags = 0; });
    EXPECT_EQ(enter(5000121).Result, ERR_PLAY_EVENT_END);
}

TEST_F(ServerPlayEvents, TheGrowthPackagePaysAtEachOfItsLevels) {
    EXPECT_THAT(receivedIds(), testing::Not(testing::Contains(PACKET::C2G_GROW_PACKAGE_LOAD_ACK)));
    EXPECT_EQ(growth(10), ERR_GROW_PACKAGE_DATA_NULL);
    ASSERT_EQ(ask<C2G_SHOP_CASH_BUY_ACK>(C2G_SHOP_CASH_BUY_REQ{.ShopIndex = Shop::growthPackage}).Result, 0);
    EXPECT_EQ(growth(0), alreadyTaken);
    EXPECT_EQ(growth(30), ERR_PLAY_EVENT_LEVEL_UP_REWARD);
    EXPECT_EQ(growth(20), 0);
    EXPECT_EQ(growth(20), alreadyTaken);
    EXPECT_EQ(mails(), 2u);
    load();
    EXPECT_EQ(received<C2G_GROW_PACKAGE_LOAD_ACK>().level5_state, 0);
    EXPECT_EQ(received<C2G_GROW_PACKAGE_LOAD_ACK>().level10_state, 1)
        << "level10_state must hold the third step, that of level 20";
}

TEST_F(ServerPlayEvents, PlatformQuestsAreNotRewarded) {
    EXPECT_EQ(ask<C2G_GOOGLE_QUEST_REWARD_ACK>(C2G_GOOGLE_QUEST_REWARD_REQ{1}).Result, ERR_NOFIND_REWARD);
}

TEST_F(ServerPlayEvents, EachDayHasEventsThatTheGameCanShow) {
    for (int day = 0; day < 7; ++day) {
        world->now = noon + day * 24h;
        world->events = eventsOn(world->now);
        EXPECT_FALSE(world->eventsOfToday().Process_Event.empty());
        for (auto& event : world->events) EXPECT_TRUE(tables().GetOtherEventData(event.eventtype));
    }
    world->events = eventsOn(world->now = noon);
    EXPECT_TRUE(world->event(EVENT_TYPE::ENCHANT_SOLDIER_EXP));
    EXPECT_FALSE(world->event(EVENT_TYPE::FREE_PASS_ALL)) << "free entry must be an event of the evening only";
}
