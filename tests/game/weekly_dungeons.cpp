#include "features/special/week_dungeon_mngr.h"
#include "features/special/weekly_pieces.h"
#include "tests/game/lobby.h"
#include "tests/game/sweep.h"

using namespace std::chrono_literals;

namespace {
const SweepCase known[] = {
    {"CGUIWeekDungeonRewardInfoPopup", [] { return Value(tables().GetDungeonBaseData(5000131)); }},
    {"CGUIWeekDungeonPopup", [] { return Value(1); }},
    {"CGUIWeekDungeon", [] { return Value(2); }}};

struct WeeklyDungeons : Lobby {
    WeeklyDungeons() { enterLobby(); }  // on a Wednesday, when the third and the seventh are open
    ~WeeklyDungeons() override { weekly().DestroyInst(); }
};
}

TEST_F(WeeklyDungeons, OpeningHoursOfADayAreJoined) {
    const CDailyDungeon row{.eDay = {1, 1, 4, 0}, .OpenTime = {9, 20, 10, 0}, .CloseTime = {12, 26, 12, 0}};
    EXPECT_EQ(hoursOn(row, 1), "09:00 ~ 12:00, 20:00 ~ 26:00");
    EXPECT_EQ(hoursOn(row, 4, "[{:02}:00 ~ {:02}:00]"), "[10:00 ~ 12:00]");
    EXPECT_EQ(hoursOn(row, 2) + hoursOn(row, 0), "");
}

TEST_F(WeeklyDungeons, OpenDungeonsAreListedBeforeTheNextOnes) {
    constexpr auto list = "CUIWeekDunReadyUI";
    const auto order = [&] {
        std::string all;
        for (int row = 0; row < 4; ++row)
            all += text(list, fmt::format("DunList/Body/Scroll/Grid/item index:{}/Label_Name", row)) + ",";
        return all;
    };
    const auto names = [](std::initializer_list<int> dungeons) {  // by their position among the eight, from 0
        std::string all;
        for (const int dungeon : dungeons) all += nameOf(weekly().rowOf(dungeon)) + ",";
        return all;
    };
    weekly().SetCloseTime(6, now() + 1h);  // the sixth is open, too
    windows.OpenWindow(list);
    advance();
    EXPECT_EQ(order(), names({2, 5, 6, 3}));
    EXPECT_EQ(weekly().MemSelectIdx, 2);
    tap(list, "DunList/Grid_Tap/03_Tap");
    EXPECT_EQ(order(), names({5, 6, 7, 4}));
}

TEST_F(WeeklyDungeons, DungeonThatOpensDuringTheQuestionIsEntered) {
    player().DG_Ticket = 0;
    weekly().enterOrOpen(0);
    advance();
    weekly().SetCloseTime(1, now() + 1h);
    tap("CPopup", "PopupBg/OkBtn");
    advance();
    EXPECT_TRUE(windows.isOpen("CGUIBattleReadyWin"));
}

TEST_F(WeeklyDungeons, ChosenLevelIsRememberedForEachPlayer) {
    constexpr auto screen = "CWeekdun_Ready_UI_RE";
    Prefs::set(player().Nick + "_WeekDun2", 2);
    Prefs::set("Another_WeekDun1", 1);
    windows.OpenWindow(screen);
    advance();
    EXPECT_EQ(weekly().rowOf(0).MapID, 4000101);
    EXPECT_EQ(weekly().rowOf(7).MapID, 4000803);
    tap(screen, "Contents/1_Contents/DropBox");
    tap(screen, "Contents/1_Contents/DropBox/Btn/Btn_2");
    EXPECT_EQ(weekly().rowOf(3).MapID, 4000402);
    EXPECT_EQ(Prefs::get(player().Nick + "_WeekDun1", 0), 1);

    player().Nick = "Renamed";
    tap(screen, "Contents/1_Contents/DropBox");
    tap(screen, "Contents/1_Contents/DropBox/Btn/Btn_3");
    EXPECT_EQ(Prefs::get("Renamed_WeekDun1", 0), 2);
}
