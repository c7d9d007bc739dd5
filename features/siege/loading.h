#pragma once
#include "battle/loading.h"

// Behind the picture of the two sides, once the player is past the first lessons.
class CFrameLoad_Warfare : public CFrameLoad_Fighters {
public:
    CFrameLoad_Warfare() : CFrameLoad_Fighters(Names::siege) {}
    static void begin();  // the opponent is known

private:
    void Initialize() override;
    void step() override;
    void SetLoadAssetName();
};
