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
    int RankGap = 0, AddScore = 0;  // ranks that the player rose or fell by; points gained
};

// The arena's data: the player's standing, the rankings, the battle records and the opponent.
class CArenaDataManager : public CSingleton<CArenaDataManager> {
public:
    static constexpr int MemArena1DayMaxCount = Limits::arenaAttacks;

    ArenaData MemArenaData;       // the player's own; AtkCount is the attacks left today
    ArenaData MemArenaEnemyData;  // the player chosen for the next attack
    DateTime MemEndArenaTime;     // end of this week's season
    bool ChackRecord = false;     // there are unread battle records

    // Whether the arena or the crusade is closed now: the arena for the first hour of each day, the crusade for the
    // first hour of each Monday. Always false until the player's level unlocks the arena.
    bool ChackAreanInitTime() const;
    bool ChackWarfareInitTime() const;
    bool ChackBattle() const;  // the player can attack now

    // Rankings
    enum Tab { season, tier, friends, lastWeek, daily };         // `daily` has no tab, but a popup of its own
    Rankings rankings{{{0}, {3}, {4, false}, {1}, {2, false}}};  // indexed by Tab: {number, paged}

    const std::vector<CRecordData>& GetRecordData() const { return MemBattleRecordData; }  // newest first
    CArenaMatchData& GetMatchList() { return MemMatchSaveData; }
    void MatchUserDataClear() { MemMatchSaveData = {}; }

    // A default defence: the first five soldiers with different names, on the first five places.
    static Formation firstDefence();
    // Loads the defence that the server has stored into the arena's formation.
    void MyDefFormationServerLoad(const ArenaDefence& defence, const std::vector<Defence_SoldierData>& soldiers);

    // Handlers of responses
    void SelectMatchUserData(const C2G_ARENA_ENTER_ACK& ack);
    void SaveDefFormationServer();  // the default defence was saved: it becomes the player's team, too
    void TopRankSaveData(const C2G_ARENA_RANKING_ACK& ack);
    void BattleRecordSaveData(const C2G_ARENA_BATTLERECORD_ACK& ack);

    // An attack
    void rememberAttackRequest();
    void ArenaBattleStart(const C2G_ARENA_BATTLESTART_ACK& ack);        // starts the battle
    void ArenaBattleStart(const C2G_CHEAT_ARENA_BATTLESTART_ACK& ack);  // the caller starts the battle
    static void loadBattle();

    // Not called by the game:
    static void ArenaBattleError();  // closes the formation window, and says that the battle can't begin
    void ChackResetTimeInit();       // after ReSetTime: restores the daily attacks, and moves ReSetTime by a day
    DateTime ReSetTime;
    int SlotNumber = 0;

private:
    void setOpponent(const ArenaData& opponent, const ArenaDefence& defence, std::vector<Defence_SoldierData> soldiers,
                     const std::vector<Defence_SoldierItemData>& items);

    CArenaMatchData MemMatchSaveData;
    std::vector<CRecordData> MemBattleRecordData;

    // Team, board and remaining attacks at the time of the request. If the connection breaks before the response, a
    // reconnect overwrites all three with the player's data.
    struct {
        Formation team{};
        Common::eFormationTab board{};
        int attacksLeft = 0;
    } attackRequest;
};
inline CArenaDataManager& arena() { return CArenaDataManager::GetInst(); }
