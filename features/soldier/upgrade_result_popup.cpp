#include "features/soldier/upgrade_result_popup.h"

#include "engine/tween.h"
#include "features/soldier/upgrade_scene.h"
#include "net/server_manager.h"
#include "ui/window_manager.h"

namespace {
constexpr float outOfSight = 1500, MemTweenDelay = 2, slideSeconds = 0.4f;
}

void UpgradeResultPopup::play(UpgradeScene& scene, std::uint32_t result, int suc) {
    server().holdScreen(true);
    scene.begin(result, suc);
    MemEffectObj = &scene.object();
    windows().OpenWindow(MemClassName);
}

void UpgradeResultPopup::Open() {
    MemWin->place(MemEffectObj ? outOfSight : 0, 0);
    if (!MemEffectObj) slideFinished();  // there is no scene to wait for
}

void UpgradeResultPopup::StartTween() {
    if (MemOpen) MemWin->start(slideIn());
}

Routine UpgradeResultPopup::slideIn() {
    co_await seconds(MemTweenDelay);
    tween(*MemWin).move(vec3(0), slideSeconds).ease(quadOut).then([this] { slideFinished(); });
}

void UpgradeResultPopup::slideFinished() { server().holdScreen(false); }

// May be called at any moment of the scene.
void UpgradeResultPopup::Close() {
    if (MemEffectObj) MemEffectObj->destroy();
    stopTweens(*MemWin);
    server().holdScreen(false);
}
