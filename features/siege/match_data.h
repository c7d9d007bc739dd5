#pragma once
#include "engine/singleton.h"
#include "features/ranking/other_player.h"
#include "features/ranking/rankings.h"

// A place for an engine in another player's town.
struct CServerMatchUnitData {
    std::int32_t UnitCode = 0;  // in the soldier table; 0: empty
    std::int32_t Enchant = 0;
    std::int32_t FormationNum = 0;  // the place, from 0
};
using MatchEngines = std::array<CServerMatchUnitData, 4>;  // by place

// Another player and their town, as shown in a siege and its windows.
struct CMatchDataAll {
    CArenaMatchData DuelUserData{};  // with their soldiers and board
    std::int64_t Score = 0;
    int WinPoint = 0, LossPoin = 0;  // score gained by a victory over them; score lost by a defeat
    MatchEngines ATK_DuelUserUnit{}, DEF_DuelUserUnit{};
    bool defends = false;  // the player defends; stays the same if a new week begins during the siege
};

// A past siege.
struct SMatchRecord {
    CMatchDataAll MatchData{};
    int battletype = 0;    // as in SSiegeBattleRecord
    int battlereward = 0;  // 0: the player won
    DateTime battletime{};
    int AddScore = 0;
};

// The data of the sieges: the player's standing, the rankings, the records and the opponent.
class CMatchData : public CSingleton<CMatchData> {
public:
    using DateTime = ServerNet::Protocol::Tcp::DateTime;

    // The player's standing
    int MemRank = 0, MemWinCount = 0, MemLoseCount = 0;
    std::int64_t MemScore = 0;
    int MatchAttCount = 0;     // sieges fought today; known only after a siege's result
    int MatchBuffCount = 0;    // cheers, which the town's window shows as morale; at present, nothing sets it
    DateTime MemEndSiegeTime;  // end of this week's season
    bool ChackRecord = false;  // there are unread siege records

    // 0: an attack week, in which the player attacks towns. 1: a defence week, in which the player defends their own.
    std::int8_t MemCheckWeek = 0;
    int MemWarfareType = -1;  // a developer's switch that sets the kind of week; -1: off
    bool defends() const { return MemCheckWeek != 0; }

    bool MatchInitTimeState() const;  // the sieges are closed for their weekly break; doesn't check the player's level

    // The opponent found by a search is kept until this time. At present, there is no search, so nothing sets it.
    DateTime SerchTime;
    bool SerchUserDataChack() const;
    DateTime ReAttTime;                         // when the player can attack again; at present, nothing sets it either
    bool ChackBattle() const { return false; }  // there is never a siege that a quest could lead to

    enum Tab { season, tier, friends, lastWeek };
    Rankings rankings{{{10}, {13}, {14}, {11}}};  // by Tab
    std::vector<SMatchRecord> MemRecordData;      // newest first

    // Handlers of responses
    void MyDataUpdate(const C2G_SIEGE_MYDATA_ACK& ack);
    void MatchTopRankingView(const C2G_SIEGE_RANKING_ACK& ack);
    void BattleRecordData(const std::vector<SSiegeBattleRecord>& records);

    static void SaveTownDefFormationServer();  // the town's defence was saved: opens the town's sieges

    // The opponent in the next or the current siege
    CMatchDataAll& GetDefensePlayerData() { return MemLocalMatchData; }
    void SelectMatchConverter(const SiegeDefence& town, const std::vector<Defence_SoldierData>& soldiers,
                              const std::vector<Defence_SoldierItemData>& items, std::int64_t rank);
    void MatchUserDataClear() { MemLocalMatchData = {}; }

    // Not called by the game:
    void MatchDataSelect(DateTime attack, int attacks);  // time of the last attack; number of attacks today
    int EffectChack() const;    // 0: no siege, 1: a siege is running, 2: it is over, 3: the weekly break
    void OpenOrUpdate() const;  // opens the siege's lobby with the state of the siege
    int GetMatchState = 0;      // 2 and more: a siege was begun
    DateTime GetEndMatchTime;   // end of that siege

private:
    CMatchDataAll MemLocalMatchData;
};
inline CMatchData& sieges() { return CMatchData::GetInst(); }
