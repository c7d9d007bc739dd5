#pragma once
#include <memory>

#include "engine/object.h"
#include "engine/singleton.h"

class CUIServerLoading;

namespace Common {
// How a scene change covers the screen: a fade, two halves that slide together, or nothing.
enum class eSceneEffectType { FideInOut, CutChange, NotFade };
enum class eFadeID { FI_Init, FI_FadeOut, FI_FadeOutComplate, FI_FadeIn, FI_FadeInComplate };
}

// Something that covers the screen and uncovers it again.
class SceneEffect {
public:
    virtual ~SceneEffect() = default;
    virtual void CreatePanel(Object& above) = 0;
    virtual void FadeOutStart(float seconds) = 0;
    virtual void FadeInStart(float seconds) = 0;
    virtual void Update() = 0;
    void SetFadeState(Common::eFadeID state) { MemFadeState = state; }
    Common::eFadeID GetFadeState() const { return MemFadeState; }

protected:
    Common::eFadeID MemFadeState = Common::eFadeID::FI_Init;
};

// The effects of the scene change and the wait overlays, all on the object "FadeInOut", which stays for the whole run.
class CSceneLoadingManager : public CSingleton<CSceneLoadingManager> {
public:
    using eFadeID = Common::eFadeID;
    using eSceneEffectType = Common::eSceneEffectType;

    CSceneLoadingManager();
    ~CSceneLoadingManager() override;

    void FadeOutStart(eSceneEffectType type, float seconds);
    void FadeInStart(eSceneEffectType type, float seconds);
    void FadeOutStart_W(eSceneEffectType type, float seconds);  // to white
    void FadeInStart_W(eSceneEffectType type, float seconds);
    void Update();

    void SetFadeState(eFadeID state);
    eFadeID GetFadeState() const { return GetFadeStateType(MemType); }
    eFadeID GetFadeStateType(eSceneEffectType type) const;
    eSceneEffectType GetSceneChangeType() const { return MemType; }

    void OpenServerLoding();  // the player waits for an answer of the server
    void OpenRunLoading();    // over a dark screen
    void OpenBackLoading();   // a dark screen alone
    void CloseRunLoading();
    bool IsLoadingOpen() const;

private:
    SceneEffect* effect(eSceneEffectType type) const;
    void CreatePanel();

    Ref<Object> MemCreatPanel;
    eSceneEffectType MemType = eSceneEffectType::FideInOut;
    std::unique_ptr<class CFadeInOut> MemFadeInOut;
    std::unique_ptr<class CCutChange> MemCutChange;
    std::unique_ptr<CUIServerLoading> MemRunLoading;
};
