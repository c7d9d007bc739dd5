#pragma once
#include "features/dungeon/loading.h"

// Loads a new player's first battle, in which they command a party that isn't their own.
class CFrameLoad_FirstBattle : public CFrameLoad_Battle {
public:
    CFrameLoad_FirstBattle();

private:
    void addParty() override;
    void enter() override;
};
