#pragma once
#include "battle/loading.h"

class CFrameLoad_GuildBattle : public CFrameLoad_Opponent {
    Way way() const override;
};
