#pragma once
#include "app/frame_manager.h"
#include "ui/window_manager.h"

// Asks for a nickname, and for nothing else. No scene has it by itself: ChangeSceneClass<CFrameMake> does.
class CFrameMake : public IFrameBase {
    void Initialize() override {
        windows().Create("CNGUICreateNick", "cnguicreatenick", 1, Common::eSide::Center, Common::eWinType::Window,
                         true);
    }
    void FadeInEnd() override { windows().OpenWindow("CNGUICreateNick"); }
};
