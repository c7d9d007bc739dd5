#include "engine/animator.h"
#include "net/server_manager.h"
#include "ui/window_manager.h"

namespace {
// The closing scene of the first world, one for each difficulty. It closes at its end, or when the player skips it.
class ChapterScene : public INGUIWin {
    Ref<Animator> MemAni = at("dummy");

    void Init() override {
        at("Skip")->onClick([this] { SkipOK(); });
    }

    // The scene plays only once, so the back key doesn't close it, and a lost connection is reported after its end.
    void Open() override { server().holdScreen(true); }
    void Close() override { server().holdScreen(false); }

    void Update() override {
        if (MemAni->progress() >= 1) SkipOK();
    }

    void SkipOK() { windows().ClouseWindow(MemClassName); }
};

const WindowClass<ChapterScene> knownEasy{"CCapter_Easy"}, knownNormal{"CCapter_Nomal"}, knownHard{"CCapter_Hard"};
}
