#include <gmock/gmock.h>

#include "app/frame_manager.h"
#include "engine/assets.h"
#include "engine/screen.h"
#include "engine/world.h"

using enum Common::eSceneID;
using testing::ElementsAre;

namespace {
std::vector<std::string> calls;  // of the frames' hooks, in order
std::function<void()> onUpdate, onFadeInEnd;
bool isReady = true;  // false: the frame is still preparing itself

template <int id>
struct TestFrame : IFrameBase {
    void Initialize() override { calls.push_back("initialize"); }
    bool AfterLoad() override { return isReady; }
    void FadeInEnd() override {
        calls.push_back("fade-in end");
        if (onFadeInEnd) std::exchange(onFadeInEnd, {})();
    }
    void Update() override {
        calls.push_back("update");
        if (onUpdate) onUpdate();
    }
    void Release() override { calls.push_back("release"); }
};

struct SceneChange : testing::Test {
    SceneChange() {
        World::reset();
        Assets::setFolders(BUILD "/content", testing::TempDir());
        Screen::open({.window = false});
        World::scenes(std::vector<std::string>(12, "path"));
        registerFrame(Frame_Path, makeFrame<TestFrame<1>>);
        registerFrame(Frame_Raid, makeFrame<TestFrame<2>>);
        frames().DestroyInst();
        calls.clear();
        onUpdate = onFadeInEnd = {};
        isReady = true;
    }

    static bool requestScene(Common::eSceneID scene, float fadeIn = 0) {
        return frames().ChangeSceneID(scene, false, Common::eSceneEffectType::NotFade, 0, fadeIn);
    }
    static bool requestByClass() {
        return frames().ChangeSceneClass<TestFrame<2>>(Frame_Raid, false, Common::eSceneEffectType::NotFade);
    }
    static void run(int count) {
        for (; count > 0; --count) {
            World::step(0.1f);
            frames().UpdateFrame();
        }
    }
    static int runToEnd() {
        int count = 0;
        for (; frames().ChangingScene() && count < 100; ++count) run(1);
        return count;
    }
};
}

TEST_F(SceneChange, CallsTheHooksOfItsFramesInOrder) {
    requestScene(Frame_Path);
    EXPECT_EQ(runToEnd(), 15);
    EXPECT_THAT(calls, ElementsAre("initialize", "fade-in end", "update", "update", "update"));
    EXPECT_EQ(frames().GetNowSceneID(), Frame_Path);

    calls.clear();
    requestScene(Frame_Raid);
    EXPECT_EQ(runToEnd(), 16) << "a scene that has to be loaded must take one frame more";
    EXPECT_EQ(calls.front(), "release");
    EXPECT_EQ(frames().GetNowSceneID(), Frame_Raid);
}

TEST_F(SceneChange, IsRefusedUntilThePreviousSceneChangeFadesIn) {
    struct {
        int frames;
        const char* when;
        bool byId, byClass;
    } const cases[] = {
        {2, "the next scene loads", false, false},      {4, "the scene is fitted to the screen", false, false},
        {6, "the frame is created", false, false},      {8, "the frame prepares itself", false, false},
        {10, "the next scene fades in", true, true},    {12, "the frame gets its first updates", true, false},
        {15, "no scene change is running", true, true},
    };
    for (auto& one : cases)
        for (bool byClass : {false, true}) {
            frames().DestroyInst();
            requestScene(Frame_Path);
            run(one.frames);
            const bool accepted = byClass ? requestByClass() : requestScene(Frame_Raid);
            EXPECT_EQ(accepted, byClass ? one.byClass : one.byId)
                << "wrong decision about a request by " << (byClass ? "class" : "id") << " while " << one.when;
            runToEnd();
            EXPECT_EQ(frames().GetNowSceneID(), accepted ? Frame_Raid : Frame_Path);
        }
}

TEST_F(SceneChange, IgnoresARepeatedRequest) {
    requestScene(Frame_Path);
    EXPECT_FALSE(requestScene(Frame_Path));
    runToEnd();
    EXPECT_FALSE(requestScene(Frame_Path));
    EXPECT_FALSE(frames().ChangeSceneClass<TestFrame<1>>(Frame_Path));
}

TEST_F(SceneChange, WaitsForTheFrameAndTheFade) {
    isReady = false;
    requestScene(Frame_Path, 1);
    run(30);
    EXPECT_TRUE(frames().ChangingScene());
    isReady = true;
    run(5);
    EXPECT_THAT(calls, ElementsAre("initialize")) << "FadeInEnd() must not be called before the fade is over";
    runToEnd();
    EXPECT_EQ(calls[1], "fade-in end");
}

// A frame can request another scene while its own change is still ending. This request must not be lost.
TEST_F(SceneChange, KeepsARequestMadeDuringAnotherChange) {
    int updates = 0;
    onUpdate = [&] {
        if (++updates == 3) {
            EXPECT_TRUE(requestScene(Frame_Raid));
        }
    };
    requestScene(Frame_Path);
    run(15);
    EXPECT_TRUE(frames().ChangingScene());
    runToEnd();
    EXPECT_EQ(frames().GetNowSceneID(), Frame_Raid);

    calls.clear();
    onUpdate = {};
    onFadeInEnd = [] { EXPECT_TRUE(requestScene(Frame_Raid)); };
    requestScene(Frame_Path);
    runToEnd();
    EXPECT_EQ(frames().GetNowSceneID(), Frame_Raid);
    EXPECT_EQ(std::count(calls.begin(), calls.end(), "fade-in end"), 2);
}
