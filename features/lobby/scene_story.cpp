#include "features/lobby/scene_story.h"

#include "app/frame_manager.h"
#include "engine/clock.h"
#include "ui/frame_load.h"
#include "ui/open_window.h"

namespace {
TutorialStory* toldIn(const char* window) { return openWindow<TutorialStory>(window); }

// The story fades in slowly, and fades out as soon as the scene has been loaded, which may already be the case.
class CGUITutorial_story_1 : public INGUIWin, public TutorialStory {
public:
    explicit CGUITutorial_story_1(float stays = 0) : stays(stays) {}

private:
    Ref<Object> picture = at("Texture"), text = at("Label");
    const float stays;  // real seconds that it stays after the scene has been loaded
    float come = 0, MemDelayTime = 0, MemAlpha = 1;

    void Open() override {
        MemEndLoad = !frames().ChangingScene();
        come = 0;
        MemDelayTime = stays;
        MemAlpha = 1;
        shine(0);
    }

    void Update() override {
        if (!MemOpen) return;
        if (come < 1) return shine(come += 1.2f * Clock::dt());
        if (!MemEndLoad || (MemDelayTime -= Clock::realDt()) > 0) return;
        shine(MemAlpha -= Clock::dt());
    }

    void shine(float alpha) {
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

void SceneStory::sceneStands() const {
    auto* told = toldIn(window);
    if (!told) return closeLoadingScreen();
    closeLoadingWindows();
    told->MemEndLoad = true;
}

bool SceneStory::IsTutoStoryFadeOut() const {
    const auto* told = toldIn(window);
    if (!told) return true;
    if (!told->IsEndFadeOut()) return false;
    auto& over = *windows().find(window);  // the window manager can't close a scene's own windows
    over.MemOpen = false;
    over.Appear(false);
    closeLoadingScreen();
    return true;
}
