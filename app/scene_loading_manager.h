#pragma once
#include "app/scene_effects.h"
#include "app/server_loading.h"
#include "engine/singleton.h"

// Covers the screen during scene changes, and shows the wait overlay. Both are below the object "FadeInOut", which is
// never destroyed.
class CSceneLoadingManager : public CSingleton<CSceneLoadingManager> {
public:
    using eFadeID = Common::eFadeID;
    using eSceneEffectType = Common::eSceneEffectType;

    void FadeOutStart(eSceneEffectType type, float seconds);
    void FadeInStart(eSceneEffectType type, float seconds);
    void FadeOutStart_W(eSceneEffectType type, float seconds);  // to white
    void FadeInStart_W(eSceneEffectType type, float seconds);
    void Update();

    void SetFadeState(eFadeID state);
    eFadeID GetFadeState() { return GetFadeStateType(MemType); }
    eFadeID GetFadeStateType(eSceneEffectType type);

    // The wait overlay
    void OpenServerLoding();  // while a response from the server is pending
    void OpenRunLoading();    // while the game is loading: over a dark screen, without a timeout
    void OpenBackLoading();   // only a dark screen
    void CloseRunLoading();   // closes it, however it was opened
    bool IsLoadingOpen();

    // Not called by the game:
    eSceneEffectType GetSceneChangeType() const { return MemType; }

private:
    SceneEffect* effect(eSceneEffectType type);  // null: no effect
    void CreatePanel();

    eSceneEffectType MemType = eSceneEffectType::FideInOut;
    CFadeInOut MemFadeInOut;
    CCutChange MemCutChange;
    CUIServerLoading MemRunLoading;
};
