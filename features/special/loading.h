#pragma once
#include "battle/loading.h"

class CFrameLoad_BurningCrusade : public CFrameLoad_Opponent {
    Way way() const override;
};
