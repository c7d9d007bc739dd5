#pragma once
#include "app/frame_manager.h"

// The player's home, between the title and every battle.
class CFrameLobby : public IFrameBase {
public:
    void Initialize() override;
};
