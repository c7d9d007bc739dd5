#pragma once
#include "battle/loading.h"

class CFrameLoad_BurningCrusade : public CFrameLoad_Fighters {
public:
    CFrameLoad_BurningCrusade() : CFrameLoad_Fighters(Names::lower) {}

private:
    void Initialize() override;
    void step() override;
};
