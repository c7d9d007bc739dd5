#include "features/soldier/stage_popup.h"

#include "engine/tween.h"
#include "features/soldier/upgrade_stage.h"
#include "net/server_manager.h"
#include "ui/window_manager.h"

namespace {
constexpr float outOfSight = 1500, MemTweenDelay = 2, slideSeconds = 0.4f;
}

void StagePopup::play(UpgradeStage& stage, std::uint32_t result, int suc) {
    server().holdScreen(true);
    stage.begin(result, suc);
    MemEffectObj = &stage.object();
    windows().OpenWindow(MemClassName);
}

void StagePopup::Open() {
    MemWin->place(MemEffectObj ? outOfSight : 0, 0);
    if (!MemEffectObj) slideFinished();  // there is no scene to wait for
}

void StagePopup::StartTween() {
    if (MemOpen) MemWin->start(slideIn());
}

Routine StagePopup::slideIn() {
    co_await seconds(MemTweenDelay);
    tween(*MemWin).move(vec3(0), slideSeconds).ease(quadOut).then([this] { slideFinished(); });
}

void StagePopup::slideFinished() { server().holdScreen(false); }

// May be called at any moment of the scene.
void StagePopup::Close() {
    if (MemEffectObj) MemEffectObj->destroy();
    stopTweens(*MemWin);
    server().holdScreen(false);
}
