#pragma once
#include "engine/singleton.h"
#include "features/ranking/other_player.h"
#include "features/ranking/rankings.h"

// A place for an engine in another player's town.
struct CServerMatchUnitData {
    std::int32_t UnitCode = 0;  // in the soldier table; 0: it is empty
    std::int32_t Enchant = 0;
    std::int32_t FormationNum = 0;
};
using MatchEngines = std::array<CServerMatchUnitData, 4>;  // by place

// Another player, as a siege and its windows show them.
struct CMatchDataAll {
    CArenaMatchData DuelUserData{};  // with their soldiers and board
    std::int64_t Score = 0;
    int WinPoint = 0, LossPoin = 0;  // what a win over them brings, and a defeat costs
    MatchEngines ATK_DuelUserUnit{}, DEF_DuelUserUnit{};
    bool defends = false;  // it is the player who does; a siege keeps its sides when another week begins
};

// A past siege.
struct SMatchRecord {
    CMatchDataAll MatchData{};
    int battletype = 0;    // 0: the player attacked; else defended
    int battlereward = 0;  // 0: the player won
    DateTime battletime{};
    int AddScore = 0;
};

// All that the game knows of the siege: the player's standing, the rankings, the records and the opponent.
class CMatchData : public CSingleton<CMatchData> {
public:
    using DateTime = ServerNet::Protocol::Tcp::DateTime;

    // The player's standing
    int MemRank = 0, MemWinCount = 0, MemLoseCount = 0;
    std::int64_t MemScore = 0;
    int MatchAttCount = 0;     // sieges of today
    int MatchBuffCount = 0;    // cheers for the next one
    DateTime MemEndSiegeTime;  // of this week's siege
    bool ChackRecord = false;  // there are new reports of sieges

    // An attack week has the player storm towns, the other one hold their own.
    std::int8_t MemCheckWeek = 0;
    int MemWarfareType = -1;  // a developer's switch: this week, whatever the server says
    bool defends() const { return MemCheckWeek != 0; }

    bool MatchInitTimeState() const;  // the weekly pause; it counts once the siege is open to the player

    // The lobby's mark: 3 during the pause, 1 while a siege goes on, 2 once it is over, else 0.
    int EffectChack() const;
    int GetMatchState = 0;
    DateTime GetEndMatchTime;
    void OpenOrUpdate() const;  // the siege's lobby, told how the siege stands

    // An opponent who was looked for stays until this time.
    DateTime SerchTime;
    bool SerchUserDataChack() const;
    DateTime ReAttTime;  // of the next attack
    void MatchDataSelect(DateTime attack, int attacks);
    bool ChackBattle() const { return false; }  // a quest never finds a siege waiting

    enum Tab { season, tier, friends, lastWeek };
    Rankings rankings{{{10}, {13}, {14}, {11}}};
    std::vector<SMatchRecord> MemRecordData;  // the newest first

    // Answers
    void MyDataUpdate(const C2G_SIEGE_MYDATA_ACK& ack);
    void MatchTopRankingView(const C2G_SIEGE_RANKING_ACK& ack);
    void BattleRecordData(const std::vector<SSiegeBattleRecord>& told);

    static void SaveTownDefFormationServer();  // the town's defence is saved: on to the sieges

    // The town that the player is about to storm, or whose owner storms theirs
    CMatchDataAll& GetDefensePlayerData() { return MemLocalMatchData; }
    void SelectMatchConverter(const SiegeDefence& town, const std::vector<Defence_SoldierData>& soldiers,
                              const std::vector<Defence_SoldierItemData>& items, std::int64_t rank);
    void MatchUserDataClear() { MemLocalMatchData = {}; }

private:
    CMatchDataAll MemLocalMatchData;
};
inline CMatchData& sieges() { return CMatchData::GetInst(); }
