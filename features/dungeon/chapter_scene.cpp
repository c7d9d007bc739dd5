#include "engine/animator.h"
#include "net/server_manager.h"
#include "ui/window_manager.h"

namespace {
// The scene that ends the first world at one difficulty. It closes when it is over, or skipped.
class ChapterScene : public INGUIWin {
    Ref<Animator> MemAni = at("dummy");

    void Init() override {
        at("Skip")->onClick([this] { SkipOK(); });
    }

    // It plays but once, so that a broken link waits for its end.
    void Open() override { server().m_PauseReconnect = true; }
    void Close() override { server().m_PauseReconnect = false; }

    void Update() override {
        if (MemAni->progress() >= 1) SkipOK();
    }

    void SkipOK() { windows().ClouseWindow(MemClassName); }
};

const WindowClass<ChapterScene> knownEasy{"CCapter_Easy"}, knownNormal{"CCapter_Nomal"}, knownHard{"CCapter_Hard"};
}
