#pragma once
#include <concepts>
#include <memory>

#include "app/scene_loading_manager.h"
#include "data/screens.h"
#include "engine/singleton.h"

// Says what happens to a scene when the connection to the server is lost.
enum class DisconnectPolicy {
    askPlayer,        // the player is asked whether to connect again
    continueScene,    // the scene continues to its end
    returnToLobby,    // the player is told, and returns to the lobby
    deferToNextScene  // the next scene deals with it
};

// The logic of a scene. A single frame exists at a time, from the change to its scene until the next change.
class IFrameBase {
public:
    virtual ~IFrameBase() = default;
    virtual void Initialize() {}               // called once the scene and its windows exist
    virtual bool AfterLoad() { return true; }  // called every frame until it returns true: then the scene fades in
    virtual void FadeInEnd() {}                // called after the fade-in
    virtual void Update() {}                   // called every frame
    virtual void Render() {}                   // called every frame after everything has moved
    virtual void Release() {}          // called when the player leaves the scene; its windows close by themselves
    virtual void Destroy() {}          // called when the game ends
    virtual void LanguageSetting() {}  // called after Initialize, and when the language or the nickname changes
    // Called when the player returns after a pause. Returns false if the scene doesn't react to that itself.
    virtual bool resumed(bool /*connected*/) { return false; }
    virtual DisconnectPolicy disconnectPolicy() const { return DisconnectPolicy::askPlayer; }
};

// Registers the frame of a scene: `static const FrameClass<CFrameLobby> known{Common::eSceneID::Frame_Lobby};`
using MakeFrame = std::unique_ptr<IFrameBase> (*)();
template <std::derived_from<IFrameBase> T>
std::unique_ptr<IFrameBase> makeFrame() {
    return std::make_unique<T>();
}
void registerFrame(Common::eSceneID scene, MakeFrame make);
template <std::derived_from<IFrameBase> T>
struct FrameClass {
    explicit FrameClass(Common::eSceneID scene) { registerFrame(scene, makeFrame<T>); }
};

// Runs the frame of the current scene, and changes scenes step by step behind a fade.
class CFrameManager : public CSingleton<CFrameManager> {
public:
    using eSceneID = Common::eSceneID;
    using eSceneEffectType = Common::eSceneEffectType;

    // Begins a change to another scene; returns false if that is refused. With `State`, the new scene is added to the
    // loaded ones instead of replacing them. `splitCnt` is the number of scenes to load one after the other, starting
    // with SceneID. FadeOutSpeed and FadeInSpeed are durations in seconds.
    bool ChangeSceneID(eSceneID SceneID, bool State = false, eSceneEffectType SceneEffect = eSceneEffectType::FideInOut,
                       float FadeOutSpeed = 0.1f, float FadeInSpeed = 0, int splitCnt = 0);
    // The same with a frame of class T, for scenes that have several.
    template <std::derived_from<IFrameBase> T>
    bool ChangeSceneClass(eSceneID SceneID, bool State = false,
                          eSceneEffectType SceneEffect = eSceneEffectType::FideInOut, float FadeOutSpeed = 0.1f,
                          float FadeInSpeed = 0) {
        return changeToClass(dynamic_cast<T*>(MemScene.get()),
                             {SceneID, State, SceneEffect, FadeOutSpeed, FadeInSpeed, 0, makeFrame<T>});
    }

    void UpdateFrame();
    void Render();
    void DestroyInst() override;  // called when the game ends

    IFrameBase* GetNowScene() const { return MemScene.get(); }
    eSceneID GetNowSceneID() const { return MemNowSceneID; }
    bool ChangingScene() const { return change != nullptr; }

    static inline float MemChangepercent = 0.998f;  // canvas units per pixel of the screen
    static void FixedSizeWindow(Object* root);      // fits a root of the UI to the screen

    // Not called by the game:
    void ChackProcessInit() { change.reset(); }  // abandons a scene change; touches stay blocked
    static float MemCharRate();                  // the scale of figures on this screen

private:
    struct Change {
        eSceneID scene;
        bool add = false;
        eSceneEffectType effect = eSceneEffectType::FideInOut;
        float fadeOut = 0, fadeIn = 0;
        int split = 0;
        MakeFrame make = nullptr;

        int step = 0;  // index in `steps`
        bool stepDone = false;
        float time = 0;              // real seconds since this step began
        int loaded = 0, frames = 0;  // number of scenes loaded, and of updates in the last step
    };
    using Step = bool (CFrameManager::*)(Change& now);
    static const Step steps[];
    bool fadeOut(Change& now);
    bool load(Change& now);
    bool loadScenes(Change& now);
    bool fitToScreen(Change& now);
    bool createFrame(Change& now);
    bool fadeIn(Change& now);
    bool waitForFadeIn(Change& now);
    bool warmUp(Change& now);

    bool changeToClass(bool isThere, const Change& wanted);
    bool busy() const;
    void begin(const Change& wanted);
    void continueChange();

    std::unique_ptr<IFrameBase> MemScene;
    eSceneID MemISceneID = eSceneID::Frame_ALL;      // the last one requested
    eSceneID MemNowSceneID = eSceneID::Frame_Intro;  // the current one
    std::shared_ptr<Change> change;                  // null: no change is running
};
inline CFrameManager& frames() { return CFrameManager::GetInst(); }
extern template class CSingleton<CFrameManager>;
