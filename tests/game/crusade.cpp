#include <gmock/gmock.h>

#include "features/special/burning_crusade_manager.h"
#include "features/special/loading.h"
#include "features/special/puzzles.h"
#include "player/soldier_data_manager.h"
#include "tests/game/battle.h"
#include "tests/game/sweep.h"

using testing::ElementsAre;

namespace {
constexpr int leaf = 1014;

C2G_BURNINGCRUSADE_MATCH_ACK opponentWith(std::vector<SBurningCrusade_Soldier> team) {
    return {.MyData = {{roster().MemLeaderServerID, 37}},
            .AtkData = {.user_level = 12, .board_type = 1, .board_Level = 4, .nickname = "Hazel", .arena_rank = 89},
            .AtkSoldier = std::move(team)};
}
void setUpCrusade() {
    crusade().SetMatchData(opponentWith({{7, 701, leaf, 12, 3, 0, 40}, {7, 702, 1054, 12, 0, 4, 0}}));
    crusade().applyResult({.ChangeGold = player().Gold + 1793, .ItemType = 2, .ChangeCount = 4});
}
const SweepCase known[] = {{"CGUIBurning_Crusade_UI_CharInfo", setUpCrusade},
                           {"CGUIBattleReadywin_Burning_Crusade", setUpCrusade},
                           {"CGUIBurning_Crusade_UI_Victory", setUpCrusade},
                           {"CGUIBurning_Crusade_UI_Result", setUpCrusade}};

struct CrusadeBattle : Battle {
    CrusadeBattle() {
        createConnection();
        crusade().DestroyInst();
        roster().SetFormation(Common::eFormationSlot::HellDun, {roster().MemLeaderServerID});
    }
    ~CrusadeBattle() override {
        server().DestroyInst();
        crusade().DestroyInst();
    }
};
}

TEST_F(Lobby, CrusadeTeamWindowClosesWhenAnotherWeekBegins) {
    constexpr auto team = "CGUIBattleReadywin_Burning_Crusade", shop = "CGUIShopNormalUI";
    const auto setTime = [this](DateTime time) {
        CTimeManager::GetInst().SetServerTime(time.ticks);
        advance();
    };
    enterLobby();
    setTime({2024, 5, 4, 23, 59});
    setUpCrusade();
    windows.OpenWindow(team);
    setTime({2024, 5, 5, 0, 1});
    EXPECT_TRUE(windows.isOpen(team));
    windows.OpenWindow(shop);
    setTime({2024, 5, 6, 0, 1});  // Monday
    windows.ClouseWindow(shop);
    advance();
    EXPECT_FALSE(windows.isOpen(team));
}

TEST_F(CrusadeBattle, RemainingHealthIsReportedAndTheRewardIsPaidAtOnce) {
    crusade().SetMatchData(opponentWith({{7, 701, leaf, 12, 3, 4, 0}, {7, 702, 424242, 12, 3, 5, 100}}));
    EXPECT_THAT(std::exchange(warnings, {}), ElementsAre(testing::HasSubstr("424242")));
    startBattle<CFrameLoad_BurningCrusade>();
    ASSERT_TRUE(within(60, [] { return battleFrame().MemSendBattleRewardReq; }));
    EXPECT_EQ(battle().find(701)->outfit.DefFormtPer, 1) << "the opponent's board must have no effect in the crusade";
    const auto report = pendingRequest<C2G_BURNINGCRUSADE_REWARD_REQ>().value();
    ASSERT_EQ(std::tuple(report.BattleReward, report.MyData.size(), report.AtkData.size()), std::tuple(0, 1u, 1u));
    EXPECT_EQ(report.MyData[0].remainhp, 37) << "a soldier that nobody has attacked must keep its health";
    EXPECT_EQ(report.AtkData[0].remainhp, 0);

    receive(C2G_BURNINGCRUSADE_REWARD_ACK{.ChangeGold = 99999, .ItemType = 2, .ChangeCount = 4});
    EXPECT_EQ(player().Gold, 99999);
    ASSERT_TRUE(within(10, [&] { return windows.isOpen("CGUIBurning_Crusade_UI_Victory"); }));
    EXPECT_THAT(text("CGUIBurning_Crusade_UI_Victory", "Ani/Time/Value"), testing::MatchesRegex("[0-9][0-9]秒"));
    ASSERT_TRUE(within(6, [&] { return !windows.isOpen("CGUIBurning_Crusade_UI_Victory"); }));
    ASSERT_TRUE(windows.isOpen("CGUIBurning_Crusade_UI_Result"))
        << "the result must open as soon as the victory closes, so that the screen stays dark";
    EXPECT_EQ(std::popcount(unsigned(Puzzles::uncovered(2))), 4);
    EXPECT_TRUE(Puzzles::anyNew());
    windows.ALLCloseWindow();
    EXPECT_TRUE(frames().ChangingScene());
}

TEST_F(CrusadeBattle, LateResultIsPaidAndReconnectHealsNobody) {
    crusade().SetMatchData(opponentWith({}));
    receive(C2G_BURNINGCRUSADE_REWARD_ACK{.ChangeGold = 99999, .ItemType = 3, .ChangeCount = 1});
    EXPECT_EQ(std::pair(player().Gold, crusade().MemItem[2]), std::pair(decltype(player().Gold)(99999), 1));
    EXPECT_FALSE(frames().ChangingScene());

    const auto leader = [] { return roster().FindSoldierPKData(roster().MemLeaderServerID); };
    leader()->MemBurningHP = 1;
    logIn();  // as after a reconnect
    EXPECT_FLOAT_EQ(leader()->MemBurningHP, 0.37f);
    receive(C2G_BURNINGCRUSADE_RECOVERY_ACK{.ChangeRecoveryCount = 1, .ChangeAurelLight = 5});
    logIn();
    EXPECT_EQ(leader()->MemBurningHP, 1);
}
