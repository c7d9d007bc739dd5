#pragma once
#include "data/limits.h"
#include "engine/singleton.h"
#include "features/ranking/other_player.h"
#include "features/ranking/rankings.h"
#include "player/formation.h"
#include "protocol/records.h"

// A past battle.
struct CRecordData {
    CArenaMatchData UserData{};
    int Type = 0;    // 0: the player attacked; 1: defended
    int Reward = 0;  // 0: the player won
    DateTime BattleTime{};
    int RankGap = 0, AddScore = 0;
};

// All that the game knows of the arena: the player's standing, the rankings, the records and the opponent.
class CArenaDataManager : public CSingleton<CArenaDataManager> {
public:
    static constexpr int MemArena1DayMaxCount = Limits::arenaAttacks;

    ArenaData MemArenaData;       // the player's own; AtkCount is the attacks left today
    ArenaData MemArenaEnemyData;  // who was picked for the next attack
    DateTime MemEndArenaTime;     // of this week's arena
    DateTime ReSetTime;           // of the attacks
    bool ChackRecord = false;     // there are new reports of fights
    int SlotNumber = 0;

    // The arena rests for the first hour of each day, and the crusade for that of each Monday. Both say no to a player
    // who is too new for the arena.
    bool ChackAreanInitTime() const;
    bool ChackWarfareInitTime() const;
    bool ChackBattle() const;   // the player may attack now
    void ChackResetTimeInit();  // the attacks come back once their time has passed

    // Rankings
    enum Tab { season, band, friends, lastWeek, daily };  // the last has a popup of its own
    Rankings rankings{{{0}, {3}, {4, false}, {1}, {2, false}}};

    const std::vector<CRecordData>& GetRecordData() const { return MemBattleRecordData; }  // the newest first
    CArenaMatchData& GetMatchList() { return MemMatchSaveData; }
    void MatchUserDataClear() { MemMatchSaveData = {}; }

    // The first five soldiers of different names, on the first five places.
    static Formation firstDefence();
    // The player's defence, as the server keeps it, becomes the formation for the arena.
    void MyDefFormationServerLoad(const ArenaDefence& board, const std::vector<Defence_SoldierData>& soldiers);

    // Answers
    void SelectMatchUserData(const C2G_ARENA_ENTER_ACK& ack);
    void SaveDefFormationServer();
    void TopRankSaveData(const C2G_ARENA_RANKING_ACK& ack);
    void BattleRecordSaveData(const C2G_ARENA_BATTLERECORD_ACK& ack);

    // An attack
    void attackSent();
    void ArenaBattleStart(const C2G_ARENA_BATTLESTART_ACK& ack);        // leads on to the battle
    void ArenaBattleStart(const C2G_CHEAT_ARENA_BATTLESTART_ACK& ack);  // its caller does
    static void loadBattle();
    static void ArenaBattleError();

private:
    void meet(const ArenaData& who, const ArenaDefence& board, std::vector<Defence_SoldierData> soldiers,
              const std::vector<Defence_SoldierItemData>& items);

    CArenaMatchData MemMatchSaveData;
    std::vector<CRecordData> MemBattleRecordData;

    // As the attack was sent. A reconnect before its answer loads the player's data over all three.
    struct {
        Formation team{};
        Common::eFormationTab board{};
        int attacks = 0;
    } sent;
};
inline CArenaDataManager& arena() { return CArenaDataManager::GetInst(); }
