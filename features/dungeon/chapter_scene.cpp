#include "engine/animator.h"
#include "ui/window_manager.h"

namespace {
// The scene that ends the first world at one difficulty. It closes when it is over, or skipped.
class ChapterScene : public INGUIWin {
    Ref<Animator> MemAni = at("dummy");

    void Init() override {
        at("Skip")->onClick([this] { SkipOK(); });
    }

    void Update() override {
        if (MemAni->progress() >= 1) SkipOK();
    }

    void SkipOK() { windows().ClouseWindow(MemClassName); }
};

const WindowClass<ChapterScene> knownEasy{"CCapter_Easy"}, knownNormal{"CCapter_Nomal"}, knownHard{"CCapter_Hard"};
}
