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

    // The arena rests for the first hour of each day, and the crusade for that of each Monday. Both say no to a player
    // who is too new for the arena.
    bool ChackAreanInitTime() const;
    bool ChackWarfareInitTime() const;
    bool ChackBattle() const;  // the player may attack now

    // The player's defence, as the server keeps it, becomes the formation for the arena.
    void MyDefFormationServerLoad(const ArenaDefence& board, const std::vector<Defence_SoldierData>& soldiers);
};
