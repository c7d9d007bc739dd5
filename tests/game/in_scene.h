#pragma once
#include "app/frame_manager.h"
#include "features/dungeon/dungeon_data_mgr.h"
#include "tests/game/scene.h"

// Opens any scene of the game with a frame that does nothing. In each scene, tests can open the window "Stacked" and
// the popup "Floating".
class InScene : public Scene {
protected:
    InScene() {
        CStringManager::GetInst().SelectLanguage(Common::eStringType::ja);
        CStringManager::GetInst().Init(Common::eStringType::ja);
    }
    ~InScene() override { frames().DestroyInst(); }

    void goTo(Common::eSceneID scene) {
        leave();
        windows.INGUIWinMgrUpdate();
        CPopupManager::GetInst().DestroyInst();
        dungeons().DestroyInst();
        dungeonRun().DestroyInst();
        frames().DestroyInst();
        World::reset();
        Assets::builtin<Object>("scenes/intro")->child("FadeInOut")->copy(World::root()).keepAcrossScenes();
        World::find("FadeInOut")->show(false);

        frames().ChangeSceneClass<Idle>(scene, false, Common::eSceneEffectType::NotFade, 0, 0);
        for (int i = 0; i < 100 && frames().ChangingScene(); ++i) {
            World::step(0.1f);
            frames().UpdateFrame();
        }
        ASSERT_EQ(frames().GetNowSceneID(), scene);
        enter();  // a new frame manager doesn't load its first scene, so the UI has to be created here
        windows.Create("Stacked", "cguihelp", 5, Common::eSide::Center, Common::eWinType::Window, false);
        windows.Create("Floating", "cguihelp", 3, Common::eSide::Center, Common::eWinType::Popup, false);
    }

    void open(const std::string& name) {
        windows.OpenWindow(name);
        windows.INGUIWinMgrUpdate();
    }

private:
    struct Idle : IFrameBase {};
    struct Plain : INGUIWin {};
    static inline const WindowClass<Plain> stacked{"Stacked"}, floating{"Floating"};
};
