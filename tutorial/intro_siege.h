#pragma once
#include "battle/loading.h"

// Loads a scripted siege that could open the game. Only developers can start it.
class CFrameLoad_IntroWarfare : public CFrameLoad_Fighters {
public:
    CFrameLoad_IntroWarfare() : CFrameLoad_Fighters(Names::siege) {}

private:
    void step() override;
    void SetLoadAssetName();
};
