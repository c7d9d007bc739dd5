#pragma once
#include "app/frame_manager.h"

// Shows the loading screen between two scenes. Each way has a frame of its own, which asks for its destination.
class CFrameLoad : public IFrameBase {
public:
    void Initialize() override;
    void Update() override;

protected:
    float MemProgressValue = 0;  // of the bar, 0 to 1

private:
    std::string MemLoadTexName;  // the window with the picture
};

// The scene that was loaded behind it has come into view.
void closeLoadingScreen();

class CFrameLoad_Lobby : public CFrameLoad {
public:
    void Initialize() override;
    void Update() override;
};

class CFrameLoad_Town : public CFrameLoad {
public:
    void Update() override;

private:
    int MemLoadState = 0;
};
