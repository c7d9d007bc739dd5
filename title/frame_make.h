#pragma once
#include "app/frame_manager.h"
#include "ui/window_manager.h"

// Not used by the game: a frame that only asks for a nickname. ChangeSceneClass<CFrameMake>() would open it.
class CFrameMake : public IFrameBase {
    void Initialize() override {
        windows().Create("CNGUICreateNick", "cnguicreatenick", 1, Common::eSide::Center, Common::eWinType::Window,
                         true);
    }
    void FadeInEnd() override { windows().OpenWindow("CNGUICreateNick"); }
};
