#include <gtest/gtest.h>

#include "app/time_manager.h"
#include "engine/world.h"
#include "features/guild_battle/guild_battle_manager.h"

using namespace std::chrono;

namespace {
struct ServerClock : testing::Test {
    ServerClock() {
        World::reset();
        CTimeManager::GetInst().DestroyInst();
        CGuildBattleManager::GetInst().DestroyInst();
        Clock::date(sys_days(2024y / 5 / 1) + 10h);
    }
    static void run(float seconds, int frames = 1) {
        for (; frames > 0; --frames) {
            Clock::tick(seconds);
            clock().Update();
        }
    }
    static CTimeManager& clock() { return CTimeManager::GetInst(); }
    const DateTime noon{2024, 5, 1, 12};
};
}

TEST_F(ServerClock, StandsStillUntilTheServerSendsTheTime) {
    run(60);
    clock().SetStartHoldTime();
    clock().SetEndHoldTime();
    EXPECT_EQ(clock().GetNowTime(), DateTime());
}

TEST_F(ServerClock, FollowsRealTime) {
    clock().SetServerTime(noon.ticks);
    Clock::speed(0);
    run(1 / 30.f, 90);
    EXPECT_NEAR(duration<double>(clock().GetNowTime() - noon).count(), 3, 0.001);
}

TEST_F(ServerClock, CountsAPauseOnlyOnce) {
    clock().SetServerTime(noon.ticks);
    clock().SetStartHoldTime();
    Clock::date(Clock::date() + 5min + 30s);
    clock().SetEndHoldTime();
    clock().SetEndHoldTime();
    EXPECT_EQ(clock().GetNowTime(), noon + 330s);

    clock().SetStartHoldTime();
    clock().SetServerTime(noon.ticks);  // the server has sent the time during the pause
    Clock::date(Clock::date() + 1h);
    clock().SetEndHoldTime();
    EXPECT_EQ(clock().GetNowTime(), noon);
}

TEST_F(ServerClock, MovesGuildBattleToTheNextDayAtMidnight) {
    auto& battle = CGuildBattleManager::GetInst();
    battle.MemResetBattleTime = DateTime(2024, 5, 1, 23, 59, 59);
    battle.BattleTime = DateTime(2024, 5, 1, 20);
    clock().SetServerTime(noon.ticks);
    run(1);
    EXPECT_EQ(battle.BattleTime, DateTime(2024, 5, 1, 20));
    clock().SetServerTime(DateTime(2024, 5, 2).ticks);
    run(1, 2);
    EXPECT_EQ(battle.BattleTime, DateTime(2024, 5, 2, 20));
}

TEST_F(ServerClock, TimersFollowTheSpeedOfTheGame) {
    const CTimer timer(2);
    Clock::tick(1.9f);
    EXPECT_FALSE(timer.IsTimer());
    Clock::speed(0);
    Clock::tick(1);
    EXPECT_FALSE(timer.IsTimer());
    Clock::speed(1);
    Clock::tick(0.2f);
    EXPECT_TRUE(timer.IsTimer());
}
