#include "app/scene_loading_manager.h"

#include "engine/world.h"

using namespace Common;

// "FadeInOut" is placed far away from the scenes, so that their cameras don't show it.
void CSceneLoadingManager::CreatePanel() {
    if (MemFadeInOut) return;
    auto* panel = World::root().child("FadeInOut");
    if (!panel) return;
    panel->place({1000, 1000, 0});
    panel->keepAcrossScenes();
    MemFadeInOut.put(panel);
    MemCutChange.put(panel);
    if (auto* anchor = panel->child("Camera/Anchor-SingletonCenter")) MemRunLoading.Init(*anchor);
}

SceneEffect* CSceneLoadingManager::effect(eSceneEffectType type) {
    CreatePanel();
    switch (type) {
        case eSceneEffectType::FideInOut: return &MemFadeInOut;
        case eSceneEffectType::CutChange: return &MemCutChange;
        default: return nullptr;
    }
}

void CSceneLoadingManager::FadeOutStart(eSceneEffectType type, float seconds) {
    if (auto* now = effect(MemType = type)) now->FadeOutStart(seconds);
}
void CSceneLoadingManager::FadeInStart(eSceneEffectType type, float seconds) {
    if (auto* now = effect(MemType = type)) now->FadeInStart(seconds);
}
void CSceneLoadingManager::FadeOutStart_W(eSceneEffectType type, float seconds) {
    if (effect(MemType = type) == &MemFadeInOut) MemFadeInOut.FadeOutStart_W(seconds);
}
void CSceneLoadingManager::FadeInStart_W(eSceneEffectType type, float seconds) {
    if (effect(MemType = type) == &MemFadeInOut) MemFadeInOut.FadeInStart_W(seconds);
}

void CSceneLoadingManager::Update() {
    CreatePanel();
    MemFadeInOut.Update();
    MemCutChange.Update();
    MemRunLoading.Update();
}

void CSceneLoadingManager::SetFadeState(eFadeID state) {
    if (auto* now = effect(MemType)) now->SetFadeState(state);
}
eFadeID CSceneLoadingManager::GetFadeStateType(eSceneEffectType type) {
    const auto* now = effect(type);
    return now ? now->GetFadeState() : eFadeID::FI_Init;
}

// If a request is already pending, this only restarts its timeout.
void CSceneLoadingManager::OpenServerLoding() {
    CreatePanel();
    if (MemRunLoading.isWaiting())
        MemRunLoading.ResetTimeCheck();
    else
        MemRunLoading.ServerLoading();
}
void CSceneLoadingManager::OpenRunLoading() { MemRunLoading.OpenBackBlack(); }
void CSceneLoadingManager::OpenBackLoading() {
    CreatePanel();
    MemRunLoading.OpenBackLoading();
}
void CSceneLoadingManager::CloseRunLoading() { MemRunLoading.Close(); }
bool CSceneLoadingManager::IsLoadingOpen() { return MemRunLoading.IsOpenLoading(); }
