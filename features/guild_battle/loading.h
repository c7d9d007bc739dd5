#pragma once
#include "battle/loading.h"

class CFrameLoad_GuildBattle : public CFrameLoad_Opponent {
    Setup setup() const override;
};
