#pragma once
#include "app/frame_manager.h"

// Shows the loading screen between two scenes. Each way has a frame of its own, which takes a step a frame and then
// asks for its destination: `ChangeSceneClass<CFrameLoad_Lobby>(Frame_Load)`.
class CFrameLoad : public IFrameBase {
public:
    void Initialize() override;
    void Update() final;
    void Release() override;
    WithoutLink withoutLink() const override { return WithoutLink::waits; }
    float progress() const { return MemProgressValue; }

protected:
    virtual void step() {}
    void SelectProgressBar(float value) { MemProgressValue = value; }
    // Adds the destination to this scene, so that what was loaded stays.
    static void goTo(Common::eSceneID scene, int split = 0);

    int MemLoadState = 0;

private:
    float MemProgressValue = 0;  // of the bar, which is full at 1
    std::string MemLoadTexName;  // the window with the picture
};

// For the FadeInEnd of the scene that was loaded behind it.
void closeLoadingScreen();
void closeLoadingWindows();  // only its picture and its bar: a story is still told on it

class CFrameLoad_Lobby : public CFrameLoad {
    void Initialize() override;
    void step() override;
    void Release() override {}
};

class CFrameLoad_Town : public CFrameLoad {
    void step() override;
    void Release() override {}
};
