#include "data/tables.h"
#include "features/quest/achievement_mgr.h"
#include "tests/game/lobby.h"
#include "tests/game/sweep.h"

namespace {
std::vector<std::uint32_t> codesOf(AchievementMgr::eTabs tab) {
    std::ranges::sort(achievements().listOf(tab), Common::AchievementSort2);
    std::vector<std::uint32_t> codes;
    for (const auto* row : achievements().listOf(tab)) codes.push_back(row->MemCode);
    return codes;
}

// Each record has the keys of the player and of the achievement, its code, its progress, and 2 if its reward was taken.
// Code 999 is in no table.
void setUpAchievements() {
    achievements().Setting({{1, 1, 101, 5, 2},
                            {1, 2, 102, 1},
                            {1, 3, 103, 1},
                            {1, 4, 104, 9},
                            {1, 5, 1001, 10, 2},
                            {1, 6, 1002, 10},
                            {1, 7, 203, 7},
                            {1, 8, 999, 1}});
}
const SweepCase known{"CNGUIAchievement", setUpAchievements};

using Achievements = Lobby;
}

TEST_F(Achievements, ListsContainCurrentAchievementsInOrder) {
    setUpAchievements();
    EXPECT_EQ(codesOf(AchievementMgr::Daily), (std::vector{103u, 104u, 102u, 101u}));
    EXPECT_EQ(codesOf(AchievementMgr::Normal), std::vector{1002u});
    EXPECT_TRUE(achievements().CheckCompelete(AchievementMgr::Daily));
    EXPECT_FALSE(achievements().CheckCompelete(AchievementMgr::Week))
        << "a reward that isn't a currency must be collected separately";

    achievements().ChangeAchievement(Common::eAchievementType::Normal, 1002, 1003);
    EXPECT_EQ(codesOf(AchievementMgr::Normal), std::vector{1003u});

    achievements().Setting({{1, 9, 1}});  // the star for winning a stage
    EXPECT_FALSE(achievements().CheckStartAhevement(1));
    receive(C2G_UPDATE_ACHIEVEMEN_ACK{.Now_Count = 1, .Achievement_PK = 9});
    EXPECT_TRUE(achievements().CheckStartAhevement(1));
}

TEST_F(Achievements, TakingAllRewardsShowsOneSum) {
    setUpAchievements();
    const auto gold = player().Gold;
    achievements().AllReciveSetting(AchievementMgr::Daily);
    CPopupManager::GetInst().DestroyInst();  // closes the popup about the missing connection
    receive(C2G_ACHIEVEMENT_REWARD_ACK{.Type = 2, .Code = gold + 5000, .Achievement_PK = 3});
    CPopupManager::GetInst().DestroyInst();
    receive(C2G_USER_TUTORIALQUEST_ACK{.Index = 1, .Type = 3, .Code = player().FreeCash + 10});
    ASSERT_TRUE(CPopupManager::GetInst().popup()) << "the guide's reward must have a popup of its own";
    CPopupManager::GetInst().DestroyInst();
    receive(C2G_ACHIEVEMENT_REWARD_ACK{.Type = 2, .Code = gold + 10000, .Achievement_PK = 4});
    ASSERT_TRUE(CPopupManager::GetInst().popup());
    EXPECT_EQ(CPopupManager::GetInst().popup()->MemResultData.value().MemGoldvalue, 10000);
    EXPECT_EQ(CPopupManager::GetInst().popup()->MemResultData.value().MemCashvalue, 0);
    EXPECT_EQ(player().Gold, gold + 10000);
    EXPECT_FALSE(achievements().CheckCompelete(AchievementMgr::Daily));
}

TEST_F(Achievements, AllPointsGoToTheItemMarketAtOnce) {
    CPlayerManager::GetInst().MemVP = 50;
    receive(C2G_ACHIEVEMENT_VELMORA_REWARD_ACK{.Check = 1});
    EXPECT_EQ(CPlayerManager::GetInst().MemVP, 0);
    EXPECT_TRUE(CPopupManager::GetInst().popup());
}
