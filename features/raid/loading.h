#pragma once
#include "battle/loading.h"

class CFrameLoad_Raid : public CFrameLoad_Fighters {
public:
    CFrameLoad_Raid() : CFrameLoad_Fighters(Names::asInTable) {}

private:
    void step() override;
    void SetLoadAssetName();
    static void placeLair();
};
