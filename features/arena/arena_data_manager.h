#pragma once
#include "engine/singleton.h"
#include "protocol/records.h"

class CArenaDataManager : public CSingleton<CArenaDataManager> {
public:
    struct {
        int AtkCount = 0;  // fights left today
    } MemArenaData;
    DateTime MemEndArenaTime;  // of this week's arena
    bool ChackRecord = false;  // there are new reports of fights

    // The player's defence, as the server keeps it, becomes the formation for the arena.
    void MyDefFormationServerLoad(const ArenaDefence& board, const std::vector<Defence_SoldierData>& soldiers);
};
