#include "features/arena/panther_hall.h"

#include "features/arena/panther_manager.h"
#include "net/server_manager.h"
#include "tests/game/lobby.h"
#include "tests/game/sweep.h"
#include "ui/exit_manager.h"

namespace {
using Phase = PantherManager::Phase;
constexpr auto window = "NGUIPanther";

SPanterData timerIn(std::chrono::seconds time) { return {serverNow() + time}; }

SweepCase hallWith(std::array<PantherReward, 3> board) {
    return {window, [=] {
                hall().m_Reward = board;
                hall().SetPantherInfo(timerIn(std::chrono::hours(4)), 1);
            }};
}
const SweepCase things = hallWith({{{false, PantherReward::soldier, 1015},
                                    {true, PantherReward::equipment, 10014},
                                    {false, PantherReward::skillBook, 40072}}});
const SweepCase amounts = hallWith({{{true, PantherReward::material, 50002},
                                     {false, PantherReward::gold, 0, 5000},
                                     {false, PantherReward::aurelLight, 0, 10}}});

class PantherHall : public Lobby {
protected:
    PantherHall() {
        hall().DestroyInst();
        enterLobby();
        hall().SetPantherInfo(timerIn(std::chrono::hours(-1)), 0);
        windows.OpenWindow(window);
        advance();
    }
    ~PantherHall() override { hall().DestroyInst(); }

    // Receives a response with three rewards of gold, and a fourth one that must be ignored. `receipts` has a number
    // for each reward: 0 not taken, 1 taken just now, 2 taken before. `taken` is the index of the one taken just now.
    static void receiveRewards(int taken, std::array<int, 3> receipts) {
        C2G_PANTER_RECEIPT_ACK ack{.GetNumber = taken, .PanterData = timerIn(std::chrono::hours(25))};
        for (int receipt : receipts) ack.PanterRewardList.push_back({receipt, PantherReward::gold, 0, 100});
        ack.PanterRewardList.emplace_back();
        hall().SetPantherData(ack);
    }
    static bool isBlocked() { return CExitManager::GetInst().GetCloseFlag() || server().m_PauseReconnect; }
};
}

TEST_F(PantherHall, SecondRewardIsShownForTenSeconds) {
    receiveRewards(0, {1, 2, 0});  // the 2 must be ignored: this is the first reward that is taken
    EXPECT_TRUE(hall().m_Reward[0].AlreadyReceipt && !hall().m_Reward[1].AlreadyReceipt);
    advance(5);
    EXPECT_TRUE(hall().m_Getting == 1 && hall().m_PantherTutorial_EffectEnd && !isBlocked());
    EXPECT_EQ(text(window, "Time/Label_Time").substr(0, 6), "00:59:");

    receiveRewards(2, {2, 0, 1});
    advance();
    EXPECT_TRUE(isBlocked() && text(window, "Btn_2/Label").starts_with("[B5FF61]100ゴールド"));
    advance(9);
    EXPECT_TRUE(isVisible(window, "Icons/PanterIcon_1/Icons/jfx-hall@Up_effct") && !isVisible(window, "ReSelet") &&
                !isBlocked());
    advance(5);
    EXPECT_TRUE(hall().m_NowPhase == Phase::eStanByGet && hall().m_Reward[2].RewardType == PantherReward::none);
}

TEST_F(PantherHall, CoveredBoardTurnsOverWithoutBlockingTheBackKey) {
    receiveRewards(1, {0, 1, 0});
    advance(5);
    NGUIPanther::opened()->CashPlusBtn();
    advance(31);
    EXPECT_TRUE(windows.isOpen("CGUIShopNormalUI") && !isBlocked());
    windows.CloseWindow();
    EXPECT_TRUE(isVisible(window, "Icons/PanterIcon_2/Icons/icon_back_panter") && isVisible(window, "instantlySelet"));
}
