#pragma once
#include "battle/opponent.h"
#include "engine/singleton.h"
#include "player/formation.h"
#include "protocol/records.h"

// Another player and their team: the opponent of a battle, or of a record.
struct CArenaMatchData {
    std::int64_t PlayerPK = 0;
    std::string PlayerName{};
    int PlayerLevel = 0, PlayerRank = 0, PlayerWinCount = 0, user_s_rank = 0;
    int FormationTap = 0, FormationLevel = -1;  // its board
    int LeaderCode = 0, LeaderLevel = 0;
    MatchFormation DuelUserSoldier{};
};

// A past battle.
struct CRecordData {
    CArenaMatchData UserData{};
    int Type = 0;    // 0: the player attacked; 1: defended
    int Reward = 0;  // 0: the player won
    DateTime BattleTime{};
    int RankGap = 0, AddScore = 0;
};

// What a ranking's answer tells the window "CGUIArenaUI_Ready".
class ArenaRankingView {
public:
    virtual ~ArenaRankingView() = default;
    virtual void ChangeTap(int tapNum) = 0;  // the list of this tab of the window has come
};

// All that the game knows of the arena: the player's standing, the rankings, the records and the opponent.
class CArenaDataManager : public CSingleton<CArenaDataManager> {
public:
    static constexpr int MemArena1DayMaxCount = 5;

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
    struct Ranking {
        int windowTab;                 // -1: it has a popup of its own
        std::int32_t ArenaData::*key;  // what it is ordered by
        bool paged;
        std::vector<ArenaData> rows{};  // of the page that came last
        int pages = 1;
    };
    enum ServerTab { season, lastWeek, daily, band, friends };
    std::array<Ranking, 5> rankings{{{0, &ArenaData::S_Rank, true},
                                     {3, &ArenaData::S_Rank, true},
                                     {-1, &ArenaData::Rank, false},
                                     {1, &ArenaData::S_Rank, true},
                                     {2, &ArenaData::S_Rank, false}}};
    int serverTabOf(int windowTab) const;
    int MemTapNum = season, MemPageNum = 0;  // that were asked for last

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
