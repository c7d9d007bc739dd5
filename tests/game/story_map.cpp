// The map of the story and its popups. Tests only what the walks don't cover.
#include "features/dungeon/normal_dungoen.h"
#include "player/content_open_manager.h"
#include "tests/game/lobby.h"
#include "tutorial/window_lessons.h"
#include "ui/popup_records.h"

namespace {
constexpr auto map = "CGUINormalDungoen";

struct StoryMap : Lobby {
    StoryMap() {
        enterLobby();
        windows.ALLCloseWindow();
        switches().MemContentOpenList = -1;
    }
    ~StoryMap() override {
        windowLessons().Init();
        stars().DestroyInst();
    }

    static CContentOpenManager& switches() { return CContentOpenManager::GetInst(); }

    void open(const char* window, Value data = {}) {
        windows.OpenWindow(window, std::move(data));
        advance(0.5f);
    }
    // Returns the difficulty and the number of the chapter on the screen. The arrows that lead to other chapters
    // enclose them: "<1 2>".
    std::string shown() {
        return fmt::format("{}{} {}{}", isVisible(map, "MainWindow/LeftButton") ? "<" : "",
                           Ref<UIImagesIcon>(at(map, "MainWindow/DunName"))->sellectIconNum(),
                           text(map, "MainWindow/DunName/PartMapName").substr(0, 1),
                           isVisible(map, "MainWindow/RightButton") ? ">" : "");
    }
};
}

TEST_F(StoryMap, ShowsTheChapterOfTheStageAndArrowsToOpenChapters) {
    const struct {
        std::uint32_t last, stage;
        const char* shown;
    } cases[] = {
        {0, 1101001, "0 1"},        {1203004, 1202001, "<1 2>"}, {1203004, 1203001, "<1 3"},
        {1203004, 1301001, "2 1"},  {1203004, 1106001, "<0 6"},  {1406010, 1405001, "<3 5>"},
        {1203004, 0, "<3 6"},       {1203004, 5000111, "<1 3"},  // event stages aren't on the map
        {1406010, 7000003, "<2 6"},
    };
    for (auto& one : cases) {
        dungeons().LastDungeon = one.last;
        open(map, one.stage);
        EXPECT_EQ(shown(), one.shown) << "wrong chapter for stage " << one.stage << ", with " << one.last
                                      << " as the last one won";
    }
}

TEST_F(StoryMap, VeryHardChaptersAreLockedWhileTheServerLocksThem) {
    dungeons().LastDungeon = 1306010;
    switches().DelTEST_ContentOpen(CContentOpenManager::DUNGEON_VERYHARD);
    switches().DelTEST_ContentOpen(CContentOpenManager::New_World);
    open(map);
    EXPECT_EQ(shown(), "<2 6");
    EXPECT_FALSE(isVisible(map, "MainWindow/Btn_WorldMap"));

    tap(map, "MainWindow/dif_btn_part/btn_bg");
    advance(0.3f);
    EXPECT_EQ(at(map, "MainWindow/dif_btn_part/List/Button_h")->alpha(), 1);
    EXPECT_LT(at(map, "MainWindow/dif_btn_part/List/Button_vh")->alpha(), 1);
    tap(map, "MainWindow/dif_btn_part/List/Button_vh");
    EXPECT_EQ(text("CPopup", "PopupBg/Type_0/Boby_text"), GetString(882));  // not available at the moment
    EXPECT_EQ(shown(), "<2 6");
}

// Some lessons use a made-up player, who has won the stages before the lesson's own.
TEST_F(StoryMap, OnlyAMadeUpPlayerHasWonTheStagesBeforeALesson) {
    stars().ServerDataSetting({}, {{.type = 1, .code = 101}}, now());
    open(map);
    EXPECT_TRUE(isVisible(map, "MainWindow/StarCollection"));

    runningLesson.MemTutorialState = Common::eTutorial::Auto_BattleReady;
    const auto last = dungeons().LastDungeon;
    open(map, 1101001u);
    EXPECT_EQ(dungeons().LastDungeon, last);

    runningLesson.MemBattleTutorialEnd = true;
    open(map, 1305001u);
    EXPECT_EQ(shown(), "0 1");
    EXPECT_TRUE(isVisible(map, "PartMap/SelectDungeon2/ClearIcon"));
    EXPECT_FALSE(isVisible(map, "PartMap/SelectDungeon3/ClearIcon"));
    EXPECT_FALSE(isVisible(map, "MainWindow/StarCollection"));
}

TEST_F(StoryMap, WorldMapOffersReachedChapters) {
    dungeons().LastDungeon = 1203004;
    open("CNGUIWorldMap");
    EXPECT_FALSE(isVisible("CNGUIWorldMap", "SelectMap/4"));
    tap("CNGUIWorldMap", "SelectMap/3");
    EXPECT_EQ(dungeons().NowMapNumber, 103u);
    EXPECT_FALSE(windows.isOpen("CNGUIWorldMap"));
}

TEST_F(StoryMap, EachButtonOfThePopupCallsItsHandler) {
    std::string answers;
    const auto answer = [&](char which) { return [&answers, which] { answers += which; }; };
    open("DungeonChackPopup", Common::DungeonPopupData{"", "", "a", "b", "c", answer('a'), answer('b'), answer('c')});
    for (auto* button : {"PopupBg/OkBtn", "PopupBg/NoBtn", "PopupBg/CancelBtn"}) tap("DungeonChackPopup", button);
    EXPECT_EQ(answers, "cab");
    EXPECT_EQ(text("DungeonChackPopup", "PopupBg/CancelBtn/Label"), "b");
}

TEST_F(StoryMap, OnlyArenaAndSiegeStarsAreReset) {
    using enum Common::eStarType;
    stars().ServerDataSetting({.dungeon_count = 20, .arena_count = 4},
                              {{.type = 1, .code = 101, .state = 2}, {.type = 2, .code = 201, .state = 2}},
                              now() + std::chrono::seconds(2));
    advance(1);
    EXPECT_EQ(stars().GetStarCnt(Arena), 4);
    advance(2);
    EXPECT_EQ(stars().GetStarCnt(Arena), 0);
    EXPECT_EQ(stars().GetNowID(Arena), 201u);
    EXPECT_EQ(stars().GetStarCnt(Dungeon), 20);
    EXPECT_TRUE(stars().rewardIsTaken(101));
}
