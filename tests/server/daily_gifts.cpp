#include <sqlite3.h>

#include <list>

#include "data/tables.h"
#include "tests/server/world.h"

namespace {
struct DailyGifts : ServerWorld {
    const SAchievement& achievement(int code) const {
        return require(find(user().data.AchievementList, &SAchievement::achievement_code, code), ERR_NOT_REWARD);
    }
    C2G_ACHIEVEMENT_REWARD_ACK take(int code) {
        return ask<C2G_ACHIEVEMENT_REWARD_ACK>(C2G_ACHIEVEMENT_REWARD_REQ{achievement(code).achievement_pk});
    }
    void countDeed(Deed deed, int times) {
        change([&](User& user) { count(*world, user, deed, times); });
    }
    std::vector<int> mails() const {
        std::vector<int> rewards;
        for (auto& mail : user().data.MailBoxDataList) rewards.push_back(mail.rewardcode);
        return rewards;
    }
    void loginAt(DateTime time) {
        restart(time);
        reconnect();
    }
};
}

// Without these mails, the reward for all seven stages of the crusade would often be lost: the last stage opens on
// Sunday, and the weekly achievements are reset at midnight.
TEST_F(DailyGifts, UncollectedRewardsAreMailed) {
    play("past-tutorial", {"mails=0"});
    change([](User& user) {
        for (auto& own : user.data.AchievementList)
            own.now_count = tables().MemAchievementData.find(own.achievement_code)->MemMaxValue;
    });
    take(101);
    tables().MemAchievementData.find(103)->MemResultValue = 5001;  // gold, in an amount that no mail reward has
    const auto gold = user().own().gold;
    loginAt(noon + 5 * 24h);
    constexpr int attendance = 1010;
    EXPECT_THAT(mails(), testing::UnorderedElementsAre(attendance, 3050, 2005, 3050, 4010, 4050, 4050, 5003));
    EXPECT_EQ(user().own().gold, gold + 5001);
    loginAt(noon + 6 * 24h);
    EXPECT_EQ(mails().size(), 9u) << "an unclaimed reward must be mailed only once";
}

TEST_F(DailyGifts, AchievementsPayOnceUntilTheirReset) {
    play("past-tutorial", {"mails=0", "cash=0"});
    countDeed(Deed::stageWon, 4);
    EXPECT_EQ(take(101).Result, ERR_NOT_REWARD);
    countDeed(Deed::stageWon, 46);
    EXPECT_EQ(take(101).Code, 10) << "the response must contain the number of keys";
    EXPECT_EQ(take(201).Code, 50);
    EXPECT_EQ(take(1001).NextAchievement.achievement_code, 1002);
    EXPECT_EQ(received<C2G_UPDATE_ACHIEVEMEN_ACK>().Now_Count, 50);
    EXPECT_EQ(user().own().vppoint, 50) << "only the lasting achievement must give market points";
    countDeed(Deed::crusadeStage, 7);
    take(203);
    EXPECT_THAT(mails(), ElementsAre(5003));
    loginAt(noon + 1h);
    for (const int code : {101, 201, 203, 1001}) EXPECT_EQ(take(code).Result, ERR_NOT_REWARD) << code;

    const auto daily = achievement(101).achievement_pk;
    world->setTime(noon + 12h);
    EXPECT_THAT(received<C2G_DAILY_CLEAR_INFO_ACK>().AchievementList,
                ElementsAre(testing::Field(&SAchievement::achievement_pk, daily)));

    change([](User& user) { user.data.StarData.arena_count = 3; });
    EXPECT_EQ(ask<C2G_STAR_REWARD_ACK>(C2G_STAR_REWARD_REQ{201}).Result, 0);
    loginAt(noon + 5 * 24h);
    countDeed(Deed::stageWon, 50);
    EXPECT_EQ(take(201).Result, 0) << "a weekly achievement must be available again on Monday";
    EXPECT_EQ(take(1001).Result, ERR_NOT_REWARD);
    EXPECT_EQ(ask<C2G_STAR_REWARD_ACK>(C2G_STAR_REWARD_REQ{201}).Result, ERR_DUNGEON_STARCOUNT_NEED3);
}

// The next step is missing, as in a save from a time when the table ended before it.
TEST_F(DailyGifts, AchievementsContinueWithNewSteps) {
    play();
    countDeed(Deed::stageWon, 50);
    take(1001);
    take(1002);
    change([](User& user) {
        std::erase_if(user.data.AchievementList, [](auto& one) { return one.achievement_code == 1002; });
    });
    loginAt(noon + 24h);
    EXPECT_EQ(achievement(1002).now_count, 50);
    EXPECT_EQ(take(1002).NextAchievement.achievement_pk, 0) << "a step that has already begun must not be added again";
}

TEST_F(DailyGifts, TheCalendarMailsItsGiftOnceADay) {
    play("newcomer", {"mails=0", "vip=1"});
    for (int day = 1; day < 7; ++day) {
        loginAt(noon + day * 24h);
        loginAt(noon + day * 24h + 1h);
    }
    EXPECT_THAT(mails(), ElementsAre(2005, 1010, 7001, 4010, 7003, 3050, 5003, 5003, 4100));
}

TEST_F(DailyGifts, TimeOnlineCountsOnlyWhileConnected) {
    const auto claim = [&](std::uint8_t step) {
        return ask<C2G_TR_ACCESSTIME_REWARD_ACK>(C2G_TR_ACCESSTIME_REWARD_REQ{step});
    };
    play("past-tutorial", {"gold=0"});
    world->setTime(noon + 295s);
    loginAt(noon + 1h);
    EXPECT_EQ(claim(1).Result, ERR_TRDATA_TIMEISSHORT);
    world->setTime(noon + 1h + 5s);
    const auto paid = claim(1);
    EXPECT_EQ(paid.Item1_Value, 2000);
    EXPECT_EQ(paid.Item2_Value, 7);
    EXPECT_EQ(claim(1).Result, ERR_TRDATA_REWARD_ALREADYGET);
    EXPECT_EQ(claim(200).Result, ERR_NOFIND_REWARD);
    world->setTime(noon + 12h);
    EXPECT_EQ(claim(1).Result, ERR_TRDATA_TIMEISSHORT);
}

TEST_F(DailyGifts, TimeOnlineIsSavedForAllPlayersAtOnce) {
    std::list<Session> others;
    for (int second = 0; second < 20; ++second) {
        world->setTime(noon + std::chrono::seconds(second));
        play("past-tutorial", {}, "Player" + std::to_string(second));
        others.push_back(std::exchange(session, {}));
        world->sessions.push_back(&others.back());
    }
    sqlite3* db = nullptr;
    sqlite3_open((folder / "world.db").c_str(), &db);
    std::set<std::string> versions;  // SQLite's data version, which changes with each write
    const auto note = [](void* versions, int, char** values, char**) {
        static_cast<std::set<std::string>*>(versions)->insert(values[0]);
        return 0;
    };
    for (int second = 20; second < 80; ++second) {
        world->setTime(noon + std::chrono::seconds(second));
        sqlite3_exec(db, "PRAGMA data_version", note, &versions, nullptr);
    }
    sqlite3_close(db);
    EXPECT_LE(versions.size(), 7u);
    for (auto& other : others) {
        const auto& own = world->findUser(other.user)->own();
        EXPECT_GE(own.accesssec, 50);
        EXPECT_GE(own.last_access_time, world->now - 10s) << "the last access must be up to date, since friends see it";
    }
}

TEST_F(DailyGifts, FreeKeysComeInTheirOrder) {
    const auto claim = [&](std::int8_t step) {
        return ask<C2G_TR_KEYREWARD_REWARD_ACK>(C2G_TR_KEYREWARD_REWARD_REQ{step}).Result;
    };
    play("past-tutorial", {"keys=20"});
    EXPECT_EQ(claim(1), ERR_TRDATA_TIMEISSHORT);
    loginAt(noon + 3h);
    EXPECT_EQ(claim(2), ERR_TRDATA_TIMEISSHORT);
    EXPECT_EQ(claim(1), 0);
    EXPECT_EQ(claim(1), ERR_TRDATA_REWARD_ALREADYGET);
    EXPECT_EQ(claim(2), ERR_TRDATA_TIMEISSHORT);
    EXPECT_EQ(keys(), 25);
}

TEST_F(DailyGifts, WelcomeGiftsComeOneADay) {
    const auto asNew = [&](std::uint8_t n) { return ask<C2G_NEWUSER_REWARD_ACK>(C2G_NEWUSER_REWARD_REQ{n}).Result; };
    const auto back = [&](std::uint8_t n) {
        return ask<C2G_COMEBACKUSER_REWARD_ACK>(C2G_COMEBACKUSER_REWARD_REQ{n}).Result;
    };
    play("newcomer");
    EXPECT_EQ(back(1), ERR_NOT_COMEBACKUSER);
    EXPECT_EQ(asNew(2), ERR_NOT_REWARD_STATE_USER);
    EXPECT_EQ(asNew(7), ERR_NOFIND_REWARD);
    EXPECT_EQ(asNew(1), 0);
    EXPECT_EQ(asNew(2), ERR_ALREADY_REWARD_TODAY);
    loginAt(noon + 13 * 24h);
    EXPECT_EQ(asNew(2), 0);
    loginAt(noon + 15 * 24h);
    EXPECT_EQ(asNew(3), ERR_NOT_NEWUSER);
    loginAt(noon + 29 * 24h);
    EXPECT_EQ(received<C2G_USER_DATA_REWARD_ATTENDANCE_ACK>().Comeback_RewardNum, 0);
    EXPECT_EQ(back(1), 0);
}
