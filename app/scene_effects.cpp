#include "app/scene_effects.h"

#include "app/scene_loading_manager.h"
#include "engine/clock.h"

using enum Common::eFadeID;

namespace {
// Returns the state in which a fade ends.
Common::eFadeID finalState(Common::eFadeID direction) {
    return direction == FI_FadeOut ? FI_FadeOutComplate : FI_FadeInComplate;
}
}

void CFadeInOut::fade(Common::eFadeID direction, float seconds, Colour colour) {
    MemFadeState = seconds == 0 ? finalState(direction) : direction;
    MemScenePanel->show(seconds != 0);
    MemFadeSpeed = seconds;
    MemAlpa = direction == FI_FadeOut ? 0 : 1;
    MemScenePanel->tint(colour);
    MemScenePanel->alpha(MemAlpa);
}

void CFadeInOut::Update() {
    if (MemFadeState == FI_Init || MemFadeState == FI_FadeInComplate) MemScenePanel->show(false);
    if (MemFadeState != FI_FadeOut && MemFadeState != FI_FadeIn) return;
    const float step = Clock::dt() / MemFadeSpeed;
    MemAlpa = std::clamp(MemAlpa + (MemFadeState == FI_FadeOut ? step : -step), 0.0f, 1.0f);
    MemScenePanel->alpha(MemAlpa);
    if (MemAlpa == (MemFadeState == FI_FadeOut ? 1 : 0)) MemFadeState = finalState(MemFadeState);
}

void CCutChange::FadeOutStart(float seconds) {
    for (auto& half : MemTextureAni) half->forward();
    slide(FI_FadeOut, seconds);
}

void CCutChange::FadeInStart(float seconds) {
    for (auto& half : MemTextureAni) half->back();
    if (seconds == 0) CSceneLoadingManager::GetInst().CloseRunLoading();  // usually Update() does this
    slide(FI_FadeIn, seconds);
}

void CCutChange::slide(Common::eFadeID direction, float seconds) {
    MemFadeState = seconds == 0 ? finalState(direction) : direction;
    for (auto& half : MemTextureAni) {
        half->secs = seconds;
        half->show();
        half->onEnd([this] { EndAni(); });
    }
}

void CCutChange::EndAni() {
    if (MemFadeState == FI_FadeIn || MemFadeState == FI_FadeOut) MemFadeState = finalState(MemFadeState);
}

void CCutChange::Update() {
    auto& overlay = CSceneLoadingManager::GetInst();
    if (MemFadeState == FI_Init)
        for (auto& half : MemTextureAni) half->show(false);
    if (MemFadeState == FI_FadeOutComplate) overlay.OpenRunLoading();
    if (MemFadeState == FI_FadeIn) overlay.CloseRunLoading();
}
