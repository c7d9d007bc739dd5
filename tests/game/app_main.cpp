#include <gmock/gmock.h>

#include "app/define.h"
#include "app/frame_manager.h"
#include "app/time_manager.h"
#include "battle/effects/trigger_manager.h"
#include "data/load.h"
#include "engine/assets.h"
#include "engine/prefs.h"
#include "engine/screen.h"
#include "engine/touch.h"
#include "engine/tween.h"
#include "engine/world.h"
#include "features/quest/asscess_time_manager.h"
#include "player/player_manager.h"
#include "title/android_manager.h"
#include "ui/popup_manager.h"
#include "ui/window_manager.h"

using enum Common::eSceneID;
using enum Common::eSceneEffectType;
using enum Common::eFadeID;

namespace {
// The real main loop with its permanent objects, but without a server. The scenes' frames do nothing.
struct MainLoop : testing::Test {
    const std::filesystem::path save = std::filesystem::path(testing::TempDir()) / fmt::format("main_{}", getpid());

    void start(int width = 1280, int height = 720) {
        World::reset();
        Assets::setFolders(BUILD "/content", save);
        loadData(BUILD "/content");
        Screen::open({.window = false, .width = width, .height = height});
        for (int scene = 0; scene < 12; ++scene) registerFrame(Common::eSceneID(scene), makeFrame<IFrameBase>);
        std::vector<std::string> scenes(12, "raid");
        scenes[0] = "intro";
        World::scenes(scenes);
        frames().DestroyInst();
        CSceneLoadingManager::GetInst().DestroyInst();
        World::load(0);
        wait(1);
    }
    ~MainLoop() override {
        windows().SceneWindowClear();
        CPopupManager::GetInst().DestroyInst();
        World::reset();
        Screen::close();
        std::filesystem::remove_all(save);
    }

    static CSceneLoadingManager& loadingManager() { return CSceneLoadingManager::GetInst(); }
    static bool isVisible(const char* path) { return World::find(path)->visible(); }
    static void wait(float seconds) {
        for (int i = 0; i < std::lround(seconds * 50); ++i) World::step(0.02f);
    }
    static void changeScene(Common::eSceneID scene) {
        frames().ChangeSceneID(scene);
        wait(1);
    }
    static void pauseFor(std::chrono::seconds time) {
        World::pause(true);
        Clock::date(Clock::date() + time);
        World::pause(false);
    }
};
}

TEST_F(MainLoop, FitsTheGameToTheScreen) {
    const struct {
        int width, height, canvasHeight;
        bool curtains;
        float cameraSize;
    } cases[] = {{1920, 1080, 720, true, 1}, {2340, 1080, 590, true, 0.8205128f}, {1024, 768, 960, false, 1}};
    for (auto& one : cases) {
        start(one.width, one.height);
        EXPECT_EQ(Screen::size(), vec2(1280, one.canvasHeight));
        EXPECT_EQ(isVisible("FadeInOut/back/curtain/Sprite3"), one.curtains)
            << "with a screen of " << one.width << "x" << one.height;
        EXPECT_FLOAT_EQ(Define::BATTLE_CAM_BASE_SIZE, one.cameraSize);
        EXPECT_FLOAT_EQ(Define::BATTLE_CAM_ZOOM, one.cameraSize * 1.08f);
    }
}

TEST_F(MainLoop, AdaptsToANewWindowSize) {
    start();
    Screen::resolution(1024, 768);
    wait(0.1f);
    EXPECT_EQ(Screen::size(), vec2(1280, 960));
    EXPECT_FLOAT_EQ(World::root().child("FadeInOut")->scale().x, 2 / 960.f);

    auto& battle = World::create("Battle").add<Camera>();
    director().MemCamChr = &battle;
    Screen::resolution(2340, 1080);
    wait(0.1f);
    EXPECT_FLOAT_EQ(battle.size, 0.8205128f)
        << "the battle's camera must adapt, or the fighters stand outside of the picture";
}

// The time measured for the first frame after a pause includes the pause, which must not be counted twice.
TEST_F(MainLoop, PauseIsCountedOnce) {
    start();
    Clock::date(std::chrono::sys_days(std::chrono::year(2024) / 5 / 1));
    auto& clock = CTimeManager::GetInst();
    clock.SetServerTime(1);
    pauseFor(std::chrono::seconds(330));
    World::step(330);
    EXPECT_NEAR(clock.GetNowTimeTick() / 1e7, 330, 0.1);
}

TEST_F(MainLoop, SlowFramesCountAsPlayTime) {
    start();
    changeScene(Frame_Town_0);
    auto& clock = CTimeManager::GetInst();
    auto& online = CAsscessTimeManager::GetInst();
    clock.SetServerTime(1);
    online.SetAcessTime(0);
    World::advance(6.1f);
    wait(0.2f);
    EXPECT_NEAR(clock.GetNowTimeTick() / 1e7, 6.3, 0.01);
    EXPECT_EQ(online.GetAsscessTime(), 6);
}

TEST_F(MainLoop, RemindersAreSavedOnlyForNamedPlayers) {
    start();
    CAndroidManager::GetInst().MemGrowthDunTime[3] = DateTime(638'000'000'000'000'000);
    for (std::string name : {"", "Ann"}) {
        player().Nick = name;
        pauseFor({});
        EXPECT_EQ(Prefs::get("keyalram", "none"), name.empty() ? "none" : "0");
    }
    EXPECT_EQ(Prefs::get("GrowthDunam4", ""), "638000000000000000");
}

TEST_F(MainLoop, CountsTheHomeKeyOnlyAfterTheTitle) {
    start();
    for (auto scene : {Frame_Title, Frame_Town_0}) {
        changeScene(scene);
        for (int i = 0; i < 2; ++i) World::find("Main")->call("HomeBtPushLog");
    }
    EXPECT_FALSE(Prefs::has("Frame_Title"));
    EXPECT_EQ(Prefs::get("Frame_Town_0", 0), 2);
}

TEST_F(MainLoop, WindowOpenedByATweenAppearsInTheSameFrame) {
    start();
    changeScene(Frame_Town_0);
    tween(*World::find("Main")).move({}, 0).then([] { windows().OpenWindow("CGUINaviPopupWin"); });
    World::step(0.02f);
    EXPECT_TRUE(windows().isOpen("CGUINaviPopupWin"));
}

TEST_F(MainLoop, WaitOverlayDisappearsAfterTwelveSecondsExceptInTheTitle) {
    start();
    changeScene(Frame_Title);
    loadingManager().OpenServerLoding();
    wait(20);
    EXPECT_TRUE(loadingManager().IsLoadingOpen()) << "the title must wait without a time limit";
    loadingManager().CloseRunLoading();

    changeScene(Frame_Raid);
    Clock::speed(0);
    loadingManager().OpenServerLoding();
    wait(0.4f);
    EXPECT_EQ(Touch::under({640, 360}), World::find("ServerLoding"));
    EXPECT_FALSE(isVisible("LoadingImg"));
    loadingManager().OpenServerLoding();  // a second request only restarts the twelve seconds
    wait(0.2f);
    EXPECT_TRUE(isVisible("LoadingImg"));
    wait(11.7f);
    EXPECT_TRUE(loadingManager().IsLoadingOpen());
    wait(0.2f);
    EXPECT_FALSE(loadingManager().IsLoadingOpen());

    loadingManager().OpenServerLoding();
    EXPECT_FALSE(isVisible("Back_bg"));
    wait(0.6f);
    loadingManager().CloseRunLoading();
    loadingManager().OpenServerLoding();
    EXPECT_TRUE(isVisible("Back_bg")) << "the screen must stay dark between two requests";
}

TEST_F(MainLoop, EachFadeEffectCoversTheSceneChange) {
    start();
    auto scene = Frame_Raid;
    for (auto effect : {FideInOut, CutChange, NotFade})
        for (float fadeIn : {0.f, 0.2f}) {
            SCOPED_TRACE(fmt::format("effect {}, {} s", int(effect), fadeIn));
            scene = scene == Frame_Raid ? Frame_Arena : Frame_Raid;
            frames().ChangeSceneID(scene, false, effect, 0.2f, fadeIn);
            while (frames().GetNowSceneID() != scene) wait(0.02f);
            EXPECT_EQ(loadingManager().GetFadeState(), effect == NotFade ? FI_Init : FI_FadeOutComplate);
            EXPECT_EQ(isVisible("Fade_Panel"), effect == FideInOut);
            EXPECT_EQ(loadingManager().IsLoadingOpen(), effect == CutChange);
            EXPECT_TRUE(Touch::under({640, 360}));
            wait(1);
            EXPECT_FALSE(isVisible("Fade_Panel") || isVisible("Texture1") || loadingManager().IsLoadingOpen() ||
                         Touch::under({640, 360}));
        }
}
