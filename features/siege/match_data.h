#pragma once
#include "battle/opponent.h"
#include "engine/singleton.h"
#include "protocol/types.h"

struct CServerMatchUnitData {
    std::int32_t UnitCode = 0;  // 0 or less: an empty place
};

// The town that the player is about to besiege.
struct CMatchDataAll {
    std::array<std::array<CServerMatchSoldierData, 9>, 2> DuelUserSoldier;  // by wave
    std::array<CServerMatchUnitData, 4> ATK_DuelUserUnit, DEF_DuelUserUnit;
    std::array<std::int32_t, 1> TownLevel{};
    struct {
        int FormationType = 0, FormationLevel = -1;  // its board
    } DuelUserData;
};

class CMatchData : public CSingleton<CMatchData> {
public:
    using DateTime = ServerNet::Protocol::Tcp::DateTime;

    DateTime MemEndSiegeTime;          // of this week's siege
    std::int8_t MemCheckWeek = 0;      // which of the two kinds of week it is
    std::int64_t DefensePlayerPK = 0;  // whose town is attacked
    bool SerchUserDataChack = false;   // an opponent is being looked for
    bool ChackRecord = false;          // there are new reports of battles

    bool ChackBattle() const { return false; }  // a quest never finds a siege waiting
    static void SaveTownDefFormationServer();   // the town's defence is saved: on to the sieges
    CMatchDataAll& GetDefensePlayerData() { return MemDefender; }

private:
    CMatchDataAll MemDefender;
};
