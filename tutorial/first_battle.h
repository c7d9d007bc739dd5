#pragma once
#include "features/dungeon/loading.h"

// The way into a new player's first battle, whose party is not their own.
class CFrameLoad_FirstBattle : public CFrameLoad_Battle {
public:
    CFrameLoad_FirstBattle();

private:
    void addParty() override;
    void enter() override;
};
