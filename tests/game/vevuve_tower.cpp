#include "features/special/vevuve_data_manager.h"
#include "player/soldier_data_manager.h"
#include "tests/game/lobby.h"
#include "tests/game/sweep.h"

namespace {
constexpr auto towerWindow = "CGUIVevuveTower", teamWindow = "CGUIVevuveFormation",
               rankingPopup = "CGUIVevuveRankPopup";

// `goal` is the code of the current star goal. `state` is 2 if its reward was claimed.
void receiveTower(int stars, int triesUsed = 1, int goal = 0, int state = 0) {
    receive(C2G_USER_DATA_VEVUVETOWER_ACK{.VevuveTower_AtkCount = static_cast<std::int8_t>(triesUsed),
                                          .TowerInfo = {.best_wave = 27,
                                                        .totaltime = 3725,
                                                        .challengecnt = 14,
                                                        .starcnt = stars,
                                                        .starcode_progress = goal,
                                                        .starcode_state = state}});
}

C2G_VEVUVE_TOWER_RANKING_ACK rankingOf(int count) {
    C2G_VEVUVE_TOWER_RANKING_ACK ack;
    for (int i = 0; i < count; ++i) ack.TopRankList.push_back({100000001 + i, 40 - i, 30, 3600, 20, 90 - i});
    return ack;
}

const SweepCase known[] = {{towerWindow, [] { receiveTower(12); }},
                           {towerWindow, [] { receiveTower(30, 3, 5003, 2); }},
                           {"CGUIVevuveStarCollectionPopup",
                            [] {
                                receiveTower(12, 1, 5002);
                                return Value(Common::eStarType::Vevuve);
                            }},
                           {rankingPopup, [] { vevuve().MemVevuveRankList = rankingOf(12).TopRankList; }},
                           {rankingPopup, [] { vevuve().MemVevuveRankList.clear(); }}};

struct VevuveTower : Lobby {
    VevuveTower() {
        createConnection();
        enterLobby();
        windows.ALLCloseWindow();
    }
    ~VevuveTower() override {
        server().DestroyInst();
        vevuve().DestroyInst();
    }

    void open() {
        windows.OpenWindow(towerWindow);
        advance(0.5f);
    }
};
}

TEST_F(VevuveTower, IsOpenWhileTriesAreLeft) {
    receiveTower(0, 3);
    open();
    EXPECT_EQ(text(towerWindow, "TopBar/VevuveTowerKey/Text"), "0/3");
    EXPECT_EQ(text(towerWindow, "LeftBG/Grid_Info/01_Text/content"), "1時間2分5秒");
    EXPECT_FALSE(isVisible(towerWindow, "RightBG/Ready"));
    tap(towerWindow, "RightBG");
    EXPECT_FALSE(windows.isOpen(teamWindow));
    windows.ALLCloseWindow();

    receiveTower(0, 2);
    open();
    tap(towerWindow, "RightBG");
    EXPECT_TRUE(windows.isOpen(teamWindow));
}

TEST_F(VevuveTower, StarRewardsAreCollectedOneAfterAnother) {
    constexpr auto reward = "LeftBG/StarCollection/Btn_Reward", count = "LeftBG/StarCollection/Gage_BG01/Text_Value";
    receiveTower(9);
    open();
    tap(towerWindow, reward);
    EXPECT_FALSE(pendingRequest<C2G_VEVUVE_TOWER_REWARD_REQ>());
    windows.ALLCloseWindow();

    receiveTower(10);
    open();
    tap(towerWindow, reward);
    EXPECT_EQ(pendingRequest<C2G_VEVUVE_TOWER_REWARD_REQ>().value().RewardCode, 5001);
    receiveTower(10, 1, 5002);
    receive(C2G_VEVUVE_TOWER_REWARD_ACK{.NextStarCode = 5002});
    advance();
    EXPECT_EQ(text(towerWindow, count), "10/20");
    EXPECT_TRUE(isVisible(towerWindow, "LeftBG/StarCollection/Btn_Reward/Cover"));
    EXPECT_EQ(text("CNGUIGetItemPopup", "PopupBg/Type_6/Name_text"), "[FF7D42]10 Aurel light");
}

TEST_F(VevuveTower, ClimbNeedsNineSoldiers) {
    constexpr auto start = "InvenBG/Soldier_Promotion/Button";
    auto& places = roster().GetFormation(Common::eFormationSlot::VevuveBattleAtt);
    std::vector<std::int64_t> nine;
    for (auto& [pk, soldier] : roster().MemSoldierData)
        if (nine.size() < 9) nine.push_back(pk);
    ASSERT_EQ(nine.size(), 9);
    std::ranges::copy(nine, places.begin());
    places[4] = 0;
    windows.OpenWindow(teamWindow);
    advance();
    tap(teamWindow, start);
    EXPECT_FALSE(pendingRequest<C2G_VEVUVE_TOWER_START_REQ>());
    CPopupManager::GetInst().ClosePopup();
    windows.ALLCloseWindow();

    places[4] = nine[4];
    windows.OpenWindow(teamWindow);
    advance();
    tap(teamWindow, start);
    EXPECT_EQ(pendingRequest<C2G_VEVUVE_TOWER_START_REQ>().value().Soldier_PKList, nine);
    const auto chosen = std::exchange(places, {});
    roster().LoadFormationData();
    EXPECT_EQ(places, chosen) << "the team must be stored for the next time";
    receive(C2G_VEVUVE_TOWER_START_ACK{.Result = ERR_VEVUVE_TOWER_BLOCK_PAUSETIME});
    advance(2);
    EXPECT_FALSE(frames().ChangingScene());
}

TEST_F(VevuveTower, RefusedRankingIsShownAsEmpty) {
    receive(rankingOf(3));
    advance();
    EXPECT_EQ(text(rankingPopup, "Body/RankingList/ScrollView/Grid/item index:0/Name_Text"), "Lv.40 100000001");
    receive(C2G_VEVUVE_TOWER_RANKING_ACK{.Result = ERR_VEVUVE_TOWER_NEEDLEVEL});
    advance();
    EXPECT_TRUE(isVisible(rankingPopup, "Body/RankingList/Empty"));
}
