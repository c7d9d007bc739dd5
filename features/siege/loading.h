#pragma once
#include "battle/loading.h"

// Loads a siege behind the window that introduces both sides, or behind the normal loading screen in the first lessons.
class CFrameLoad_Warfare : public CFrameLoad_Fighters {
public:
    CFrameLoad_Warfare() : CFrameLoad_Fighters(Names::siege) {}
    static void begin();  // call it when the opponent is known

private:
    void Initialize() override;
    void step() override;
    void SetLoadAssetName();
};
