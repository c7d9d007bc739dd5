#include "data/crusade.h"

#include "tests/server/world.h"

namespace {
constexpr auto noSuchRun = ERR_NOT_FOUND_DUNGEON_REWARD_INFO;

struct ServerCrusade : ServerWorld {
    const DateTime monday{2024, 5, 6, 12};
    ServerCrusade() {
        restart(monday);
        play("returning", {"keys=500", "aurelLight=25"});
    }
    Key soldier(int i) const { return user().data.SoldierDataList.at(i).soldier_pk; }
    C2G_BURNINGCRUSADE_MATCH_ACK match() { return ask<C2G_BURNINGCRUSADE_MATCH_ACK>(C2G_BURNINGCRUSADE_MATCH_REQ{1}); }
    int enter() { return ask<C2G_BURNINGCRUSADE_ENTER_ACK>(C2G_BURNINGCRUSADE_ENTER_REQ{1}).Result; }
    C2G_BURNINGCRUSADE_REWARD_ACK report(bool won, std::vector<SBurningCrusadeChar> own,
                                         std::vector<SBurningCrusadeChar> others = {}) {
        return ask<C2G_BURNINGCRUSADE_REWARD_ACK>(
            C2G_BURNINGCRUSADE_REWARD_REQ{static_cast<std::int8_t>(!won), own, others});
    }
    C2G_BURNINGCRUSADE_BOXOPEN_ACK openBox() {
        return ask<C2G_BURNINGCRUSADE_BOXOPEN_ACK>(C2G_BURNINGCRUSADE_BOXOPEN_REQ{1});
    }
    C2G_BURNINGCRUSADE_RECOVERY_ACK heal() {
        return ask<C2G_BURNINGCRUSADE_RECOVERY_ACK>(C2G_BURNINGCRUSADE_RECOVERY_REQ{1});
    }
    SBurningCrusade progress() const { return received<C2G_USER_DATA_BURNINGCRUSADE_ACK>().BurningCrusade; }
    int hp(int i) {
        const auto own = match().MyData;
        return find(own, &SBurningCrusadeChar::soldier_pk, soldier(i))->remainhp;
    }
};
}

TEST(CrusadeRules, StagesAndBoxesHaveAReasonToStayClosed) {
    using namespace Crusade;
    const DateTime monday(2024, 5, 6), thursday(2024, 5, 9), sunday(2024, 5, 12, 23);
    const auto after = [](int won, int opened) {
        return Progress({0, won ? 5000000 + won : 0, opened ? 5100000 + opened : 0});
    };
    const struct {
        int place;
        Progress progress;
        DateTime now;
        Obstacle stage, box;
    } cases[] = {{0, after(0, 0), monday, Obstacle::none, Obstacle::boxNotEarned},
                 {0, after(1, 0), monday, Obstacle::won, Obstacle::none},
                 {0, after(1, 1), monday, Obstacle::won, Obstacle::boxOpened},
                 {1, after(1, 1), monday, Obstacle::dayNotReached, Obstacle::boxNotEarned},
                 {2, after(0, 0), thursday, Obstacle::stageBefore, Obstacle::boxNotEarned},
                 {3, after(3, 2), thursday, Obstacle::boxBefore, Obstacle::boxNotEarned},
                 {6, after(6, 6), sunday, Obstacle::none, Obstacle::boxNotEarned}};
    for (auto& [place, progress, now, stage, box] : cases) {
        EXPECT_EQ(stageObstacle(place, progress, now), stage) << place;
        EXPECT_EQ(boxObstacle(place, progress, now), box) << place;
    }
}

TEST(CrusadeRules, OnlyCoveredPiecesAreRevealed) {
    const auto last = [](int below) { return below - 1; };
    EXPECT_THAT(Crusade::reveal(0b11, 4, last), ElementsAre(8, 7));
    EXPECT_THAT(Crusade::reveal(0b110, 2, last), ElementsAre());
    EXPECT_THAT(Crusade::reveal(0b111, 1, last), ElementsAre());
    EXPECT_THAT(Crusade::reveal(0b11111111, 12, [](int) { return 0; }), ElementsAre(8));
}

TEST_F(ServerCrusade, AWonStageOpensItsBoxAndTheNextDaysStage) {
    EXPECT_EQ(enter(), ERR_BURNINGCRUSADE_NOENTER_DUNGEON);
    const auto there = match();
    EXPECT_EQ(there.MyData.size(), user().data.SoldierDataList.size());
    EXPECT_EQ(there.AtkSoldier.size(), 5u);
    EXPECT_EQ(there.AtkItem.size(), 5u);
    EXPECT_LT(there.AtkData.user_level, 15);
    EXPECT_EQ(match().AtkSoldier[0].PK, there.AtkSoldier[0].PK) << "a repeated request must return the same opponent";
    EXPECT_EQ(openBox().Result, ERR_BURNINGCRUSADE_NOCLEAR_DUNGEON);

    EXPECT_EQ(report(true, {{soldier(0), 50}}).Result, noSuchRun);
    EXPECT_EQ(enter(), 0);
    EXPECT_EQ(keys(), 497);
    const int gold = user().own().gold;
    const auto won = report(true, {{soldier(0), 50}, {soldier(1), 0}}, {{there.AtkSoldier[0].PK, 0}});
    EXPECT_EQ(won.ChangeGold, user().own().gold);
    EXPECT_GT(won.ChangeGold, gold);
    EXPECT_EQ(won.ChangeCount, 1);
    EXPECT_EQ(receivedIds().front(), PACKET::C2G_USER_DATA_BURNINGCRUSADE_ACK)
        << "the crusade's data must be sent before the response";
    EXPECT_EQ(progress().dungeoncode, 5000001);
    EXPECT_EQ(report(true, {{soldier(0), 50}}).Result, noSuchRun);

    EXPECT_EQ(match().Result, ERR_BURNINGCRUSADE_NOENTER_DAY);
    world->setTime(monday + 24h);
    EXPECT_EQ(match().Result, ERR_BURNINGCRUSADE_NOCLEAR_DUNGEON)
        << "the next stage must be refused until the last box is opened";
    EXPECT_EQ(openBox().Result, 0);
    EXPECT_EQ(progress().boxcode, 5100001);
    EXPECT_EQ(openBox().Result, ERR_BURNINGCRUSADE_NOCLEAR_DUNGEON);
    EXPECT_EQ(match().Result, 0);
    EXPECT_EQ(std::tuple(hp(0), hp(1), hp(2)), std::tuple(50, 0, 100));
}

TEST_F(ServerCrusade, WoundsStayUntilAurelLightHealsThem) {
    const auto there = match();
    EXPECT_EQ(heal().Result, ERR_NOT_SUCCESS_STOREPRODURES) << "healing must be refused while nobody is wounded";
    enter();
    std::vector<SBurningCrusadeChar> others;
    for (auto& one : there.AtkSoldier) others.push_back({one.PK, 0});
    EXPECT_EQ(report(false, {{soldier(0), 0}}, others).ItemType, 0);
    const auto now = match();
    EXPECT_EQ(now.AtkSoldier[0].PK, there.AtkSoldier[0].PK);
    EXPECT_EQ(now.AtkSoldier[0].remainhp, 1) << "the winning side must keep a soldier with at least 1 HP";
    EXPECT_EQ(now.AtkSoldier[1].remainhp, 0);

    enter();
    EXPECT_EQ(report(true, {{soldier(0), 10}}).Result, noSuchRun) << "a report with a fallen soldier must be refused";
    const auto healed = heal();
    EXPECT_EQ(std::pair(healed.ChangeAurelLight, healed.ChangeRecoveryCount), std::pair(20, 1));
    EXPECT_EQ(hp(0), 100);
    EXPECT_EQ(report(false, {{soldier(0), 90}}).Result, 0);
    EXPECT_EQ(heal().ChangeAurelLight, 0);
    enter();
    report(false, {{soldier(0), 90}});
    EXPECT_EQ(heal().Result, ERR_USER_WANT_AURELLIGHT);
    world->setTime(monday + 24h);
    EXPECT_EQ(progress().recoverycount, 0) << "the number of healings must be reset at midnight, and sent to the game";
}

TEST_F(ServerCrusade, AWrongReportChangesNothing) {
    const auto there = match();
    enter();
    const std::vector<SBurningCrusadeChar> cases[] = {
        {}, {{soldier(0), 101}}, {{soldier(0), -1}}, {{77777, 50}}, {{soldier(0), 50}, {soldier(0), 50}}};
    for (auto& team : cases) EXPECT_EQ(report(true, team).Result, noSuchRun);
    EXPECT_EQ(report(true, {{soldier(0), 50}}, {{soldier(1), 50}}).Result, noSuchRun);
    EXPECT_EQ(report(true, {{soldier(0), 50}}, {{there.AtkSoldier[0].PK, 200}}).Result, noSuchRun);
    EXPECT_EQ(hp(0), 100);
    EXPECT_EQ(report(true, {{soldier(0), 50}}).Result, 0);
}

TEST_F(ServerCrusade, MondayResetsAllButThePuzzlePieces) {
    match();
    enter();
    const auto won = report(true, {{soldier(0), 50}});
    openBox();
    world->setTime(monday + 6 * 24h);
    match();
    enter();
    world->setTime(monday + 7 * 24h - 12h);  // midnight
    EXPECT_EQ(progress().dungeoncode, 0);
    EXPECT_EQ(match().Result, ERR_BURNINGCRUSADE_BLOCK_PAUSETIME)
        << "the crusade must be closed in the first hour of a week";
    EXPECT_GT(report(true, {{soldier(0), 20}}).ChangeGold, won.ChangeGold)
        << "a battle that began last week must still be rewarded";
    world->setTime(monday + 7 * 24h - 11h);
    EXPECT_EQ(hp(0), 100);
    reconnect();
    EXPECT_EQ(progress().dungeoncode, 0);
    const auto& pieces = received<C2G_USER_DATA_EVENTMATERIALITEM_ACK>().EventMaterialItem;
    EXPECT_EQ(pieces.item_1 + pieces.item_2 + pieces.item_3, 3);
}

TEST_F(ServerCrusade, RepeatedResultsCountOnce) {
    match();
    enter();
    reconnect();
    EXPECT_EQ(enter(), 0);
    EXPECT_EQ(keys(), 497);
    pong();
    const auto won = report(true, {{soldier(0), 50}});
    reconnect();
    EXPECT_EQ(report(true, {{soldier(0), 50}}).ChangeGold, won.ChangeGold);
    EXPECT_EQ(user().own().gold, won.ChangeGold);
}

TEST_F(ServerCrusade, NoOpponentComesTwiceInARow) {
    Key last = 0;
    for (int week = 0; week < 12; ++week) {
        world->setTime(monday + week * 7 * 24h + 24h);
        for (int stage = 0; stage < 2; ++stage) {
            const auto who = match().AtkSoldier.at(0).User_PK;
            EXPECT_NE(std::exchange(last, who), who);
            enter();
            report(true, {{soldier(0), 100}});
            openBox();
        }
    }
}

TEST_F(ServerCrusade, NinePiecesBringAReward) {
    const auto trade = [&](int kind) {
        return ask<C2G_BURNINGCRUSADE_REWARDPUZZLE_ACK>(C2G_BURNINGCRUSADE_REWARDPUZZLE_REQ{kind, 1});
    };
    EXPECT_EQ(trade(4).Result, ERR_NOFIND_REWARD);
    EXPECT_EQ(trade(1).Result, ERR_ITEM_NOTENOUGH_COUNT);
    std::map<int, int> owned;
    for (int week = 0; std::ranges::none_of(owned, [](auto& kind) { return kind.second > 9; }); ++week) {
        world->setTime(monday + week * 7 * 24h);
        match();
        enter();
        const auto won = report(true, {{soldier(0), 100}});
        owned[won.ItemType] = won.ChangeCount;
        const auto box = openBox();
        owned[box.ItemType] = box.ChangeCount;
    }
    const int kind = std::ranges::find_if(owned, [](auto& one) { return one.second > 9; })->first;
    EXPECT_EQ(trade(kind).ChangeCount, owned[kind] - 9);
    EXPECT_EQ(user().data.MailBoxDataList.back().rewardcode, 31010 + kind);
}
