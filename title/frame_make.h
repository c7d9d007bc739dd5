#pragma once
#include "app/frame_manager.h"
#include "ui/window_manager.h"

// Only asks for a nickname. No scene uses this frame by default: open it with ChangeSceneClass<CFrameMake>().
class CFrameMake : public IFrameBase {
    void Initialize() override {
        windows().Create("CNGUICreateNick", "cnguicreatenick", 1, Common::eSide::Center, Common::eWinType::Window,
                         true);
    }
    void FadeInEnd() override { windows().OpenWindow("CNGUICreateNick"); }
};
