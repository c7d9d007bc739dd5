// The destiny tower and the crusade's boxes, as far as no walk gets there.
#include "features/dungeon/entry.h"
#include "features/quest/event_manager.h"
#include "tests/game/lobby.h"
#include "tests/game/sweep.h"

namespace {
constexpr auto tower = "CNGUITowerWin";
struct Tower : Lobby {
    ~Tower() override { events().DestroyInst(); }
};

const Swept box{"CGUIBurning_Crusade_UI_Reward", [] {
                    return Value(C2G_BURNINGCRUSADE_BOXOPEN_ACK{
                        .ChangeGold = player().Gold + 1500, .ItemType = 2, .ChangeCount = 4});
                }};
}

TEST_F(Tower, EndsWithItsTopFloor) {
    arrive();
    for (int floor = 1; floor <= 30; ++floor) CPlayerManager::GetInst().AddDestinyTower({.mapid = 7000000 + floor});
    windows.OpenWindow(tower);
    pass();
    EXPECT_EQ(text(tower, "TowerInfo/TitleBG/Label"), tables().GetDungeonBaseData(7000030)->DungeonName.now());
    EXPECT_TRUE(seen(tower, "TowerInfo/RewardInfo/ClearCover"));
}

TEST_F(Tower, TakesNoKeysWhileAnEventOpensIt) {
    arrive();
    player().KeyValue = 0;
    EXPECT_EQ(Entry::keyCost(7000001), "-2");
    EXPECT_FALSE(Entry::keysFor(7000001));
    const auto today = CTimeManager::GetInst().GetNowTime().day();
    receive(C2G_PROCESS_EVENT_ACK{
        .Process_Event = {{.eventtype = 63, .value = 1, .starttime = DateTime(today), .end_hour = 23, .end_min = 59}}});
    EXPECT_EQ(Entry::keyCost(7000001), GetString(817));
    EXPECT_TRUE(Entry::keysFor(7000001));
    EXPECT_EQ(Entry::keyCost(1101001), "-1");
}
