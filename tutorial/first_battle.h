#pragma once
#include "features/dungeon/loading.h"

class CFrameLoad_FirstBattle : public CFrameLoad_Battle {
    void addParty() override;
    void enter() override;
};
