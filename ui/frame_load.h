#pragma once
#include "app/frame_manager.h"

// Shows the loading screen between two scenes: `frames().ChangeSceneClass<CFrameLoad_Lobby>(Frame_Load)`. Each
// destination has a subclass, whose step() runs once per frame and finally changes to that scene.
class CFrameLoad : public IFrameBase {
public:
    void Initialize() override;
    void Update() final;
    void Release() override;
    DisconnectPolicy disconnectPolicy() const override { return DisconnectPolicy::deferToNextScene; }

    // Not called by the game:
    float progress() const { return MemProgressValue; }

protected:
    virtual void step() {}
    void SelectProgressBar(float value) { MemProgressValue = value; }
    // Changes to the destination. Its scene is added to this one, so that everything loaded stays in memory. For
    // `split`, see CFrameManager::ChangeSceneID.
    static void goTo(Common::eSceneID scene, int split = 0);

    int MemLoadState = 0;  // how far step() has come

private:
    float MemProgressValue = 0;  // progress bar, full at 1
    std::string MemLoadTexName;  // the window that shows the picture
};

// Call this in the FadeInEnd of the scene that was loaded.
void closeLoadingScreen();
// Closes only the picture and the progress bar, for scenes that still tell a story on the loading screen.
void closeLoadingWindows();

class CFrameLoad_Lobby : public CFrameLoad {
    void Initialize() override;
    void step() override;
    void Release() override {}
};

class CFrameLoad_Town : public CFrameLoad {
    void step() override;
    void Release() override {}
};
