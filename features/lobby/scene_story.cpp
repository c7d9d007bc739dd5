#include "features/lobby/scene_story.h"

#include "app/frame_manager.h"
#include "engine/clock.h"
#include "ui/frame_load.h"
#include "ui/open_window.h"

namespace {
TutorialStory* openStory(const char* window) { return findOpenWindow<TutorialStory>(window); }

// The story fades in slowly, and fades out as soon as the scene has been loaded, which may already be the case.
class CGUITutorial_story_1 : public INGUIWin, public TutorialStory {
public:
    explicit CGUITutorial_story_1(float staySeconds = 0) : staySeconds(staySeconds) {}

private:
    Ref<Object> picture = at("Texture"), text = at("Label");
    const float staySeconds;  // real seconds, after the scene has been loaded
    float fadeIn = 0, MemDelayTime = 0, MemAlpha = 1;

    void Open() override {
        MemEndLoad = !frames().ChangingScene();
        fadeIn = 0;
        MemDelayTime = staySeconds;
        MemAlpha = 1;
        setAlpha(0);
    }

    void Update() override {
        if (!MemOpen) return;
        if (fadeIn < 1) return setAlpha(fadeIn += 1.2f * Clock::dt());
        if (!MemEndLoad || (MemDelayTime -= Clock::realDt()) > 0) return;
        setAlpha(MemAlpha -= Clock::dt());
    }

    void setAlpha(float alpha) {
        for (auto* part : {&picture, &text}) (*part)->alpha(std::clamp(alpha, 0.f, 1.f));
    }

    bool IsEndFadeOut() const override { return MemAlpha <= 0; }
};

// This story stays long enough to be read.
struct CGUITutorial_story_2 : CGUITutorial_story_1 {
    CGUITutorial_story_2() : CGUITutorial_story_1(6) {}
};

const WindowClass<CGUITutorial_story_1> ofCrusade{"CGUITutorial_story_1"};
const WindowClass<CGUITutorial_story_2> ofLobby{"CGUITutorial_story_2"};
}

void SceneStory::onSceneLoaded() const {
    auto* story = openStory(window);
    if (!story) return closeLoadingScreen();
    closeLoadingWindows();
    story->MemEndLoad = true;
}

bool SceneStory::IsTutoStoryFadeOut() const {
    const auto* story = openStory(window);
    if (!story) return true;
    if (!story->IsEndFadeOut()) return false;
    auto& win = *windows().find(window);  // the window manager can't close a scene's own windows
    win.MemOpen = false;
    win.Appear(false);
    closeLoadingScreen();
    return true;
}
