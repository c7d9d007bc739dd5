#pragma once
#include "battle/loading.h"

// The scripted siege of the first minutes.
class CFrameLoad_IntroWarfare : public CFrameLoad_Fighters {
public:
    CFrameLoad_IntroWarfare() : CFrameLoad_Fighters(Names::siege) {}

private:
    void step() override;
    void SetLoadAssetName();
};
