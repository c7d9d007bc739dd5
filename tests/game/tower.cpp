// The destiny tower, and the puzzles of the crusade. Tests only what the walks don't cover.
#include "features/dungeon/entry.h"
#include "features/quest/event_manager.h"
#include "features/special/burning_crusade_manager.h"
#include "tests/game/lobby.h"
#include "tests/game/sweep.h"

namespace {
constexpr auto towerWindow = "CNGUITowerWin";
struct CrusadePuzzles : Lobby {};
struct Tower : Lobby {
    ~Tower() override { events().DestroyInst(); }
};

const SweepCase crusadeBox{"CGUIBurning_Crusade_UI_Reward", [] {
                               return Value(C2G_BURNINGCRUSADE_BOXOPEN_ACK{
                                   .ChangeGold = player().Gold + 1500, .ItemType = 2, .ChangeCount = 4});
                           }};
}

TEST_F(Tower, ShowsTheTopFloorAsCleared) {
    enterLobby();
    for (int floor = 1; floor <= 30; ++floor) CPlayerManager::GetInst().AddDestinyTower({.mapid = 7000000 + floor});
    windows.OpenWindow(towerWindow);
    advance();
    EXPECT_EQ(text(towerWindow, "TowerInfo/TitleBG/Label"),
              tables().GetDungeonBaseData(7000030)->DungeonName.localized());
    EXPECT_TRUE(isVisible(towerWindow, "TowerInfo/RewardInfo/ClearCover"));
}

TEST_F(Tower, CostsNoKeysDuringAnEvent) {
    enterLobby();
    player().KeyValue = 0;
    EXPECT_EQ(Entry::keyCost(7000001), "-2");
    EXPECT_FALSE(Entry::checkKeys(7000001));
    const auto today = serverNow().day();
    receive(C2G_PROCESS_EVENT_ACK{
        .Process_Event = {{.eventtype = 63, .value = 1, .starttime = DateTime(today), .end_hour = 23, .end_min = 59}}});
    const auto freeNow = GetString(817);
    EXPECT_EQ(Entry::keyCost(7000001), freeNow);
    EXPECT_TRUE(Entry::checkKeys(7000001));
    EXPECT_EQ(Entry::keyCost(1101001), "-1");

    // An open formation window updates its price when the event ends.
    constexpr auto ready = "CGUIBattleReadyWin", price = "InvenBG/Soldier_Promotion/Keys/Label";
    dungeonRun().SelectDungeon = 7000001;
    windows.OpenWindow(ready);
    advance();
    EXPECT_EQ(text(ready, price), freeNow);
    receive(C2G_PROCESS_EVENT_ACK{});
    advance();
    EXPECT_EQ(text(ready, price), "-2");
}

TEST_F(CrusadePuzzles, ExchangedPuzzleIsCoveredAgain) {
    constexpr auto puzzles = "CGUIBurning_Crusade_UI_Puzzle";
    enterLobby();
    crusade().MemItem = {11, 2, 0};
    windows.OpenWindow(puzzles);
    advance();
    const auto countCovers = [&] {
        int shown = 0;
        for (int i = 0; i < 9; ++i)
            shown += isVisible(puzzles, fmt::format("PopupBg/Grid_puzzle/01_puzzle/Cover{}", i));
        return shown;
    };
    EXPECT_EQ(countCovers(), 0);
    receive(C2G_BURNINGCRUSADE_BOXOPEN_ACK{.ItemType = 1, .ChangeCount = 12});
    advance();
    EXPECT_EQ(text("CGUIBurning_Crusade_UI_Reward", "PopupBg/Pieces/Value"), "1");
    receive(C2G_BURNINGCRUSADE_REWARDPUZZLE_ACK{.ItemType = 1, .ChangeCount = 2});
    advance();
    EXPECT_EQ(countCovers(), 7);
    EXPECT_TRUE(windows.isOpen("CNGUIGetItemPopup")) << "a popup must say that the crystals are in the mail box";

    windows.ALLCloseWindow();
    receive(C2G_USER_DATA_EVENTMATERIALITEM_ACK{{.item_1 = 1}});  // exchanged again, but the response was lost
    windows.OpenWindow(puzzles);
    advance();
    EXPECT_EQ(countCovers(), 8);
    crusade().DestroyInst();
}
