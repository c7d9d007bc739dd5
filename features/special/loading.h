#pragma once
#include "battle/loading.h"

// The loading scene before a battle of the crusade.
class CFrameLoad_BurningCrusade : public CFrameLoad_Opponent {
    Setup setup() const override;
};
