#pragma once
#include "engine/singleton.h"
#include "features/arena/match_soldier.h"
#include "protocol/records.h"

// The defence that the player is about to fight.
struct CArenaMatchData {
    std::int64_t PlayerPK = 0;
    std::string PlayerName;
    std::array<CServerMatchSoldierData, 9> DuelUserSoldier;
    int FormationTap = 0, FormationLevel = -1;  // its board
};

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
    CArenaMatchData& GetMatchList() { return MemMatch; }

    // The player's defence, as the server keeps it, becomes the formation for the arena.
    void MyDefFormationServerLoad(const ArenaDefence& board, const std::vector<Defence_SoldierData>& soldiers);

private:
    CArenaMatchData MemMatch;
};
