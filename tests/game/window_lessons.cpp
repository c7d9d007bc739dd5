// Lessons about the game's windows: when they start, and what the player sees meanwhile. Tests only what the walks
// don't cover.
#include "data/tables.h"
#include "player/soldier_data_manager.h"
#include "tests/game/lobby.h"
#include "tutorial/sheet.h"
#include "ui/exit_manager.h"

namespace {
struct WindowLessons : Lobby {
    using enum Common::eTutorial;

    WindowLessons() {
        enterLobby();
        advance(1);
        windows.ALLCloseWindow();
    }
    ~WindowLessons() override {
        lessons().stop();
        windowLessons().Init();
    }
    static CGUITutorialMgr& manager() { return windowLessons(); }
    // Whether the lesson darkens the screen until it can go on.
    static bool isDark() { return World::findVisible("lesson/Hush"); }
    // Sets the player's level, as if it had been reached before this visit to the lobby.
    static void setLevel(int level) { CPlayerManager::GetInst().BackUpLevel = player().Level = level; }
};
}

TEST_F(WindowLessons, FirstLessonsContinueWhereThePlayerLeftOff) {
    const Common::eTutorial saved[] = {Start, SoldierFormation_Two, Battle_SoldierUpGrade, Auto_BattleReady, ItemEquip};
    for (auto lesson : saved) {
        manager().BattleTutorialStart();
        EXPECT_EQ(runningLesson.MemTutorialState, lesson);
        EXPECT_EQ(windows.waiting("CGUINormalDungoen"), lesson == SoldierFormation_Two);
        windows.INGUIWinMgrUpdate();
        lessons().stop();
        EXPECT_FALSE(runningLesson.inLesson());
        manager().TutorialSavePoint(lesson);
    }
    manager().BattleTutorialStart();
    EXPECT_FALSE(runningLesson.inLesson());

    server().SetAccountData("another");
    EXPECT_TRUE(manager().TutorialProcessCheck(Start));
    server().SetAccountData("");
}

TEST_F(WindowLessons, LobbyLessonsStartOnceAtTheirLevel) {
    const auto startLobbyLesson = [&] {
        manager().LobbyTutorialStart();
        return std::pair(!manager().TutorialProcessCheck(Arena), runningLesson.MemTutorialState);
    };
    const int arenaLevel = tables().UnlockLevel(Common::eContent::Arena);
    setLevel(2);
    EXPECT_EQ(startLobbyLesson(), std::pair(false, None));
    setLevel(arenaLevel);
    CPlayerManager::GetInst().BackUpLevel = arenaLevel - 1;
    EXPECT_EQ(startLobbyLesson(), std::pair(false, None))
        << "no lesson must start during the visit in which the player has reached a new level";
    setLevel(arenaLevel);
    EXPECT_EQ(startLobbyLesson(), std::pair(true, None))
        << "the arena's lesson has no steps, so it must only count as completed";
    EXPECT_EQ(startLobbyLesson(), std::pair(true, WeekDun));
    lessons().stop();
    EXPECT_EQ(startLobbyLesson(), std::pair(true, None));

    manager().LobbyContentsStart(InfinityTower);
    manager().LobbyContentsStart(TownAdmission);
    EXPECT_EQ(runningLesson.MemTutorialState, InfinityTower);
    EXPECT_TRUE(manager().TutorialProcessCheck(TownAdmission))
        << "a lesson must not start during another one, or below its level";
}

TEST_F(WindowLessons, NextLessonStartsInItsSceneAndEndsInOthers) {
    using enum Common::eSceneID;
    for (auto [scene, stays] : {std::pair(Frame_Load, true), std::pair(Frame_Arena, false)}) {
        runningLesson.MemTutorialState = Battle;
        manager().sceneFadesIn(scene);
        EXPECT_EQ(runningLesson.inLesson(), stays);
        EXPECT_FALSE(lessons().isRunning());
    }
    runningLesson.MemTutorialState = Town;
    manager().sceneFadesIn(Frame_Town_0);
    EXPECT_TRUE(lessons().isRunning());
}

TEST_F(WindowLessons, LessonDoesNotBlockAnotherWindow) {
    manager().Open(WeekDun);
    for (const bool isCovered : {false, true, false}) {
        isCovered ? windows.OpenWindow("CGUISoldierUpgrade") : windows.ALLCloseWindow();
        EXPECT_FALSE(CExitManager::GetInst().CheckTutorial()) << "at first, the lesson must block the back key";
        advance(2);
        EXPECT_EQ(CExitManager::GetInst().CheckTutorial(), isCovered)
            << "the back key must work only while another window covers the lesson";
        EXPECT_TRUE(lessons().isRunning());
    }
}

TEST_F(WindowLessons, TapHintAppearsOnlyWithItsWindow) {
    lessons().play("tutorial_guide3", CLessons::By::player, {}, 2);
    for (const bool open : {false, true}) {
        if (open) windows.OpenWindow("CGUITutorial_Quest");
        advance(0.3f);
        EXPECT_EQ(World::findVisible("lesson/Hint") != nullptr, open);
    }
}

TEST_F(WindowLessons, NextHintAppearsInTheFrameOfTheTap) {
    lessons().play("tutorial_guide5", CLessons::By::player, {}, 3);
    windows.OpenWindow("CNGUITowerWin");
    advance(0.5f);
    ASSERT_TRUE(Touch::tap(*lessons().tapTarget()));
    step();
    EXPECT_EQ(lessons().line(), 4);
    EXPECT_TRUE(World::findVisible("lesson/Hint"));

    lessons().play("CTutorial_NewArea2", CLessons::By::player, {}, 5);
    advance(0.5f);
    ASSERT_TRUE(Touch::tap(*lessons().tapTarget()));
    step();
    EXPECT_TRUE(World::findVisible("lesson/Hint"))
        << "the next hint must appear in the frame in which a page of the story is turned";
}

TEST_F(WindowLessons, ScreenStaysDarkWhenATapOpensAWindow) {
    struct Main : Component {  // as in the game, the window opens in the frame of the tap
        void update() override { INGUIWinMgr::GetInst().INGUIWinMgrUpdate(); }
    };
    World::create("Main").add<Main>();
    lessons().play("CTutorialStart", CLessons::By::player, {}, 3);
    advance(0.5f);
    ASSERT_TRUE(Touch::tap(*lessons().tapTarget()));
    step();
    EXPECT_TRUE(windows.isOpen("CUISelectContentsDunUI"));
    EXPECT_TRUE(World::findVisible("lesson/Hand"));
    EXPECT_FALSE(lessons().tapTarget()) << "a double tap must not press the control that the hand points at";
}

TEST_F(WindowLessons, ScreenStaysDarkUntilTheResponseArrives) {
    World::find("FadeInOut")->show();
    at("CUILobbyBGUI", "Building_Dun/Button")->onClick([] { CSceneLoadingManager::GetInst().OpenServerLoding(); });
    lessons().play("CTutorialStart", CLessons::By::player, {}, 3);
    advance(0.5f);
    ASSERT_TRUE(Touch::tap(*lessons().tapTarget()));
    advance(0.5f);
    EXPECT_TRUE(isDark());
    CSceneLoadingManager::GetInst().CloseRunLoading();
    step();
    EXPECT_FALSE(isDark()) << "the screen must not stay dark once the response has arrived";
}

TEST_F(WindowLessons, ScreenStaysDarkUntilANewSceneAcceptsTaps) {
    auto* block = World::find("FadeInOut/Camera/CutScene/Block");
    World::find("FadeInOut")->show();
    block->show();
    step();
    frames().ChangeSceneID(Common::eSceneID::Frame_Town_0);
    lessons().play("CTutorialStart", CLessons::By::player, {}, 3);
    step();
    EXPECT_TRUE(isDark());
    block->show(false);
    step();
    EXPECT_TRUE(World::findVisible("lesson/Hand") && !isDark());
}

TEST_F(WindowLessons, HandAppearsAsSoonAsTheGuideHasSpoken) {
    lessons().play("CTutorialStart", CLessons::By::player);
    for (int i = 0; i < 100 && lessons().line() < 3; ++i) {
        if (auto* guide = lessons().tapTarget()) Touch::tap(*guide);
        step();
    }
    EXPECT_TRUE(World::findVisible("lesson/Hand")) << "the hand must appear at once, so that the screen stays dark";
    EXPECT_FALSE(lessons().tapTarget()) << "an extra tap must not press the control that the hand points at";
    const auto pointed = World::findVisible("lesson/Hand")->place();
    at("CUILobbyBGUI", "Building_Dun")->place(0, 0);
    step();
    EXPECT_NE(World::findVisible("lesson/Hand")->place(), pointed) << "the hand must follow a control that moves";
    advance(0.4f);
    EXPECT_TRUE(World::findVisible("lesson/Hand") && lessons().tapTarget());
}

TEST_F(WindowLessons, TapOnTheTextOfTheGuideContinuesTheLesson) {
    const auto lineAfter = [&](const char* part) {
        Touch::tap(*World::findVisible(part));
        advance(0.1f);
        return lessons().line();
    };
    lessons().play("CTutorial_SiegeUpgrade", CLessons::By::player);
    advance(0.1f);
    EXPECT_EQ(lineAfter("lesson/Guide/BG"), 1);
    EXPECT_FALSE(World::findVisible("lesson/Guide/Text_Bg/Pointer"));
    EXPECT_EQ(lineAfter("lesson/Guide/Text_Bg"), 1) << "the first tap must only complete the text";
    EXPECT_TRUE(World::findVisible("lesson/Guide/Text_Bg/Pointer"));
    EXPECT_EQ(lineAfter("lesson/Guide/Text_Bg"), 2);

    lessons().play("CTutorial_Town", CLessons::By::player);
    advance(0.1f);
    EXPECT_EQ(lineAfter("lesson/Guide/Text_Bg"), 2) << "one tap must be enough to skip a remark";

    lessons().play("CTutorial_Guild", CLessons::By::player);
    advance(0.8f);
    EXPECT_EQ(lineAfter("questnpctalk/Text_Bg"), 1) << "one tap must be enough to end a brief dialogue";
}

TEST_F(WindowLessons, GuideStaysWhenALessonOpensItsWindow) {
    lessons().play("CTutorial_SoldierUpGrade", CLessons::By::player);
    int seen = 0;
    for (int i = 0; i < 30; ++i) {
        step();
        const bool now = World::findVisible("lesson/Guide/Text_Bg") != nullptr;
        EXPECT_TRUE(now || !seen) << "the guide must not disappear in frame " << i;
        seen += now;
    }
    EXPECT_GT(seen, 15);
}

TEST_F(WindowLessons, ScreenStaysDarkUntilADialogueAppears) {
    lessons().play("tutorial_guide1", CLessons::By::player);
    int spoken = 0;
    for (int i = 0; i < 10; ++i) {
        step();
        const bool speaks = World::findVisible("questnpctalk/Text_Bg");
        EXPECT_NE(speaks, isDark()) << "the screen must be dark until the dialogue appears; frame " << i;
        spoken += speaks;
    }
    EXPECT_GT(spoken, 3);
}

// The first lessons use a made-up player, who gets everything that they need. The real player must not get it.
TEST_F(WindowLessons, OnlyAMadeUpPlayerGetsAFormationAndGold) {
    const auto gold = player().Gold;
    const auto formation = roster().GetFormation(Common::eFormationSlot::Dungeon);
    for (bool madeUp : {false, true}) {
        runningLesson.MemBattleTutorialEnd = madeUp;
        manager().Open(Start);
        EXPECT_EQ(roster().GetFormation(Common::eFormationSlot::Dungeon) == formation, !madeUp);
        runningLesson.MemBattleTutorialEnd = madeUp;
        manager().Open(Battle_SoldierUpGrade);
        EXPECT_EQ(player().Gold, madeUp ? 3000 : gold);
        lessons().stop();
        EXPECT_FALSE(runningLesson.MemBattleTutorialEnd)
            << "stopping the lesson must end the made-up player, or the real one is never loaded again";
    }
}

TEST_F(WindowLessons, StoryPageTurnsByItselfAfterAMinute) {
    lessons().play("CTutorial_NewArea2", CLessons::By::player, {}, 5);
    advance(1);
    EXPECT_TRUE(World::findVisible("Page1"));
    advance(58);
    EXPECT_TRUE(World::findVisible("Page1"));
    advance(2);
    EXPECT_TRUE(World::findVisible("Page2"));
    EXPECT_FALSE(World::findVisible("Page1"));
}
