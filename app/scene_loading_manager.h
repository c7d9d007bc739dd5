#pragma once
#include "app/scene_effects.h"
#include "app/server_loading.h"
#include "engine/singleton.h"

// The effects of the scene change and the wait overlays. They live on the object "FadeInOut", which stays for the run.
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
    eSceneEffectType GetSceneChangeType() const { return MemType; }

    void OpenServerLoding();  // the player waits for an answer of the server
    void OpenRunLoading();    // the same over a dark screen, for as long as it takes
    void OpenBackLoading();   // a dark screen alone
    void CloseRunLoading();
    bool IsLoadingOpen();

private:
    SceneEffect* effect(eSceneEffectType type);  // null: none
    void CreatePanel();

    eSceneEffectType MemType = eSceneEffectType::FideInOut;
    CFadeInOut MemFadeInOut;
    CCutChange MemCutChange;
    CUIServerLoading MemRunLoading;
};
