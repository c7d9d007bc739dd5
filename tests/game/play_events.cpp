// Events in which the player collects or exchanges things: their rewards, their marks, and the wheel of fortune.
#include "data/tables.h"
#include "engine/animator.h"
#include "engine/random.h"
#include "features/event/roulette.h"
#include "features/quest/event_manager.h"
#include "tests/game/lobby.h"
#include "tests/game/sweep.h"
#include "ui/exit_manager.h"

using namespace std::chrono_literals;

namespace {
constexpr auto wheel = CGUIEventUI_Roulette::className, prize = "CNGUIGetItemPopup";

void setUpEvents() {
    events().MemAncientEvent = 1001;
    events().EventDataLoad({.AurelPiece = {40, 1, {{1, 2}, {2, 0}, {3, 0}, {4, 0}, {5, 0}, {6, 0}}},
                            .Roulette = {30, 1},
                            .LevelUp = {{{5, 2}, {10, 2}, {15, 1}, {20, 1}, {30, 0}, {40, 0}}},
                            .Dungeon = {3, 1, 0, 0, 8, {{51, 2}, {52, 1}, {53, 0}}}});
}
const SweepCase known[] = {{"CGUIEventType1", setUpEvents},
                           {"CGUIEventType2", setUpEvents},
                           {"CGUIEventUI_AncientCoin", setUpEvents},
                           {"CGUIEventDungeonPopup", setUpEvents},
                           {wheel, setUpEvents}};

struct PlayEvents : Lobby {
    PlayEvents() { setUpEvents(); }
    ~PlayEvents() override { events().DestroyInst(); }

    std::string slotAtPointer() {
        const auto distance = [&](const std::string& slot) {
            return glm::distance(at(wheel, "Body/Roulette/Reward/" + slot + "/Texture")->worldPlace(),
                                 at(wheel, "Body/Roulette/Arrow")->worldPlace());
        };
        std::vector<std::string> slots;
        for (int n = 1; n <= 11; ++n) slots.push_back(fmt::format("Reward_{:02}", n));
        return std::ranges::min(slots, {}, distance);
    }
};
}

TEST_F(PlayEvents, WheelStopsAtEachPrizeAtAnyFrameRate) {
    enterLobby();
    windows.OpenWindow(wheel);
    advance(0.5f);
    Random::seed(1);
    for (const float frameSeconds : {1 / 30.f, 0.3f})
        for (int slot = 0; slot < 11; ++slot) {
            windows.find<CGUIEventUI_Roulette>(wheel)->SelectPosition(slot);
            EXPECT_TRUE(CExitManager::GetInst().GetCloseFlag());
            for (int i = 0; i < 300 && !windows.isOpen(prize); ++i) {
                windows.INGUIWinMgrUpdate();
                World::step(frameSeconds);
            }
            ASSERT_TRUE(windows.isOpen(prize));
            advance();
            EXPECT_EQ(slotAtPointer(), fmt::format("Reward_{:02}", slot + 1));
            EXPECT_FALSE(CExitManager::GetInst().GetCloseFlag());
            windows.ClouseWindow(prize);
            advance();
            EXPECT_EQ(slotAtPointer(), "Reward_01") << "the wheel must turn back when the prize's popup closes";
        }
}

TEST_F(PlayEvents, TodaysWelcomeGiftGlows) {
    constexpr auto welcome = "CGUIEventUI_NewAttendanceCheck";
    enterLobby();
    CPlayerManager::GetInst().NewUserRewardNum = 0;
    player().ReturnNewState = 2;
    player().ReturnNewEndTime = now() + 24h;
    windows.OpenWindow(welcome);
    advance(0.5f);
    EXPECT_GT(at(welcome, "Body/Reward/Grid/01_Reward/Ready")->find<Animator>()->progress(), 0.1f);
}

TEST_F(PlayEvents, PlayerWithoutSpinsIsNotAskedForPoints) {
    enterLobby();
    events().MemEventRoultte = {.count = 0, .BuyCnt = tables().GetRouletteInfo().MaxValue};
    windows.OpenWindow(wheel);
    advance(0.5f);
    tap(wheel, "Body/Roulette_Btn/Button");
    EXPECT_EQ(popupText(), GetString(1846));  // today's spins are used up
}

TEST_F(PlayEvents, SixthTradeIsMarkedInANewExchange) {
    enterLobby();
    events().InitEventType1();
    EXPECT_FALSE(events().EventType1NewChack());
    events().EventType1DataUpdate(10);
    EXPECT_TRUE(events().EventType1NewChack());
    events().EventType1Ack({.Index = 6, .State = 2});
    windows.OpenWindow("CGUIEventUI_AncientCoin");
    advance();
    EXPECT_TRUE(isVisible("CGUIEventUI_AncientCoin", "Body/Reward/Grid/06_Reward/FX_Label"));
    EXPECT_TRUE(isVisible("CGUIEventUI_AncientCoin", "Body/Reward/Grid/01_Reward/Ready"));
}

// CGUIEventUI_AncientCoin uses the table rows of the running event. Event 12 has none, so it uses all rows.
TEST_F(PlayEvents, BothExchangesShowTheSamePrices) {
    enterLobby();
    for (const int event : {1001, 12}) {
        events().MemAncientEvent = event;
        for (const std::string window : {"CGUIEventType1", "CGUIEventUI_AncientCoin"}) {
            windows.OpenWindow(window);
            advance();
            for (const auto& row : tables().MemEventType1) {
                const auto priceText = text(window, fmt::format("Body/Reward/Grid/0{}_Reward/Label", row.Index));
                EXPECT_TRUE(priceText.find(std::to_string(row.Price)) != priceText.npos)
                    << window << " shows the wrong price: " << priceText;
            }
            windows.ClouseWindow(window);
        }
    }
}

TEST_F(PlayEvents, UnknownFestivalGoalIsAddedToTheOthers) {
    events().EventDungeonDataUpdate({.Dungeon = {.rewardInfo = {{52, 2}, {54, 2}}}});
    EXPECT_EQ(events().MemEventDungeon.RewardInfo.size(), 4u);
    EXPECT_EQ(events().GetNowEventDunPlayRewardCode(), 53);
    events().EventDungeonDataUpdate({.Dungeon = {.rewardInfo = {{53, 2}}}});
    EXPECT_EQ(events().GetNowEventDunPlayRewardCode(), 54)
        << "when all rewards are taken, the last one must still be shown";
}

TEST_F(PlayEvents, CrystalBonusAndAffordablePacksAreMarked) {
    const auto& step = *tables().MemCaratAccrueData.begin();
    player().CashSavePoint = step.Cash - 1;
    EXPECT_FALSE(CEventManager::AccumulateBonusNewChack());
    player().CashSavePoint = step.Cash;
    EXPECT_TRUE(CEventManager::AccumulateBonusNewChack());
    player().CaratReward = step.Index;
    EXPECT_FALSE(CEventManager::AccumulateBonusNewChack());

    player().FreeCash = player().BuyCash = 0;
    EXPECT_FALSE(CEventManager::CaratPurchaseNewChack());
    player().BuyCash = 100000;
    EXPECT_TRUE(CEventManager::CaratPurchaseNewChack());
}
