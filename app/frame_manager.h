#pragma once
#include <concepts>
#include <memory>

#include "app/scene_loading_manager.h"
#include "data/screens.h"
#include "engine/singleton.h"

// What follows when the link is gone.
enum class WithoutLink {
    asks,    // the player is asked whether to connect again
    goesOn,  // it is played to its end
    ends,    // the player reads so, and comes to the lobby
    waits    // the next scene takes it up
};

// What a scene does. One frame lives at a time, from the change to its scene until the next change.
class IFrameBase {
public:
    virtual ~IFrameBase() = default;
    virtual void Initialize() {}               // the scene and its windows stand
    virtual bool AfterLoad() { return true; }  // asked every frame: may the player see it?
    virtual void FadeInEnd() {}                // the player sees all of it
    virtual void Update() {}
    virtual void Render() {}   // after everything has moved
    virtual void Release() {}  // the scene is left; its windows go by themselves
    virtual void Destroy() {}  // the game ends
    virtual void LanguageSetting() {}
    // The player is back after a pause. False: the scene has no answer of its own.
    virtual bool cameBack(bool /*linked*/) { return false; }
    virtual WithoutLink withoutLink() const { return WithoutLink::asks; }
};

// The frame of a scene: `static const FrameClass<CFrameLobby> known{Common::eSceneID::Frame_Lobby};`
using MakeFrame = std::unique_ptr<IFrameBase> (*)();
template <std::derived_from<IFrameBase> T>
std::unique_ptr<IFrameBase> makeFrame() {
    return std::make_unique<T>();
}
void knowFrame(Common::eSceneID scene, MakeFrame make);
template <std::derived_from<IFrameBase> T>
struct FrameClass {
    explicit FrameClass(Common::eSceneID scene) { knowFrame(scene, makeFrame<T>); }
};

// Runs the frame of the current scene, and changes scenes step by step behind a fade.
class CFrameManager : public CSingleton<CFrameManager> {
public:
    using eSceneID = Common::eSceneID;
    using eSceneEffectType = Common::eSceneEffectType;

    // Asks for another scene; false when the request is refused. `split` scenes are loaded one after the other, from
    // SceneID on; `State` adds to the scenes that are loaded instead of replacing them.
    bool ChangeSceneID(eSceneID SceneID, bool State = false, eSceneEffectType SceneEffect = eSceneEffectType::FideInOut,
                       float FadeOutSpeed = 0.1f, float FadeInSpeed = 0, int splitCnt = 0);
    // The same with a frame of this class, for scenes that have several.
    template <std::derived_from<IFrameBase> T>
    bool ChangeSceneClass(eSceneID SceneID, bool State = false,
                          eSceneEffectType SceneEffect = eSceneEffectType::FideInOut, float FadeOutSpeed = 0.1f,
                          float FadeInSpeed = 0) {
        return changeToClass(dynamic_cast<T*>(MemScene.get()),
                             {SceneID, State, SceneEffect, FadeOutSpeed, FadeInSpeed, 0, makeFrame<T>});
    }

    void ChackProcessInit() { change.reset(); }  // ends a change at once; touches stay blocked

    void UpdateFrame();
    void Render();
    void DestroyInst() override;  // the game ends

    IFrameBase* GetNowScene() const { return MemScene.get(); }
    eSceneID GetNowSceneID() const { return MemNowSceneID; }
    bool ChangingScene() const { return change != nullptr; }
    static float MemCharRate();  // how large a figure stands on this screen

    static inline float MemChangepercent = 0.998f;  // how much more than the canvas the screen shows
    static void FixedSizeWindow(Object* root);      // fits a root of the UI to the screen

private:
    struct Change {
        eSceneID scene;
        bool add = false;
        eSceneEffectType effect = eSceneEffectType::FideInOut;
        float fadeOut = 0, fadeIn = 0;
        int split = 0;
        MakeFrame make = nullptr;

        int step = 0;
        bool stepDone = false;
        float time = 0;              // real seconds in this step
        int loaded = 0, frames = 0;  // scenes so far; frames of the last step
    };
    using Step = bool (CFrameManager::*)(Change& now);
    static const Step steps[];
    bool fadeOut(Change& now);
    bool load(Change& now);
    bool loadScenes(Change& now);
    bool fit(Change& now);
    bool install(Change& now);
    bool fadeIn(Change& now);
    bool fadedIn(Change& now);
    bool settle(Change& now);

    bool changeToClass(bool isThere, const Change& wanted);
    bool busy() const;
    void begin(const Change& wanted);
    void progress();

    std::unique_ptr<IFrameBase> MemScene;
    eSceneID MemISceneID = eSceneID::Frame_ALL;      // asked for last
    eSceneID MemNowSceneID = eSceneID::Frame_Intro;  // shown now
    std::shared_ptr<Change> change;                  // none: the current frame runs
};
inline CFrameManager& frames() { return CFrameManager::GetInst(); }
extern template class CSingleton<CFrameManager>;
