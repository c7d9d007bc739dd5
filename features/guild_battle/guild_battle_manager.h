#pragma once
#include "app/time_manager.h"
#include "battle/opponent.h"
#include "data/dungeon_tables.h"
#include "data/guild_battle.h"
#include "engine/singleton.h"

struct CGuildBattleRankInfo : SGuildBattleRank {
    int Rank = 0;
};

// Who defends the zone that the player looks at, with what is left of each soldier.
struct CGuildBattleDefenceInfo {
    std::int64_t userPk = 0;  // 0: nobody
    std::string nickname{};
    int board_type = 0, board_Level = -1;
    MatchFormation Soldier{};
    std::vector<std::int64_t> order{};  // of their keys, as the server knows them
    bool manned() const;
};

// The day's battle between the player's guild and another one, as the server tells it.
class CGuildBattleManager : public CSingleton<CGuildBattleManager> {
public:
    // The day
    DateTime MemResetBattleTime;  // the end of the server's day; not set: no guild battle is known
    DateTime BattleTime, BattleEndTime;
    DateTime MemEndBattleTime;  // the last one whose end was told
    enum class Phase { resting, planned, fought, over };
    Phase phase() const;
    bool hasJustEnded();  // true once for each battle
    bool endWasTold() const { return MemEndBattleTime.ticks && MemEndBattleTime >= BattleEndTime; }
    void SetBattleTime(const C2G_GUILD_BATTLE_TIME_NTF& told);

    // The guilds, the player's first. The second one is the opponent.
    std::array<SGuildBattleInfo, 5> MemGuildInfo;
    std::vector<SGuildBattleJoinMember> MemJoinMember;  // of the player's guild
    std::vector<CGuildBattleRankInfo> MemRankInfo;      // all guilds of the season, the best first
    void SetGuildBattleInfo(const std::vector<SGuildBattleInfo>& guilds, std::vector<SGuildBattleJoinMember> members);
    void SetRankInfo(const std::vector<SGuildBattleRank>& guilds);
    const SGuildBattleInfo& GetMYGuildBattleInfo() const { return MemGuildInfo[0]; }
    const SGuildBattleInfo& GetEnemyGuildBattleInfo() const { return MemGuildInfo[1]; }
    const SGuildBattleInfo* GetGuildBattleInfo(std::int64_t guild) const;  // null: it is none of them
    bool hasJoined() const;

    // The zones
    std::array<SGuildOccupyInfo, GuildBattle::zones> MemOccupyInfo;
    void SetOccupy(const std::vector<SGuildOccupyInfo>& told, int ally, int enemy);  // and the scores
    // Of one of the guilds: 0 the player's, 1 the opponent
    int score(int side) const;  // with what its zones have earned since it was told
    int held(int side) const;
    bool IsMyOccupyInfo() const;  // the player holds one
    enum class Standing { open, kept, ours, theirs };
    Standing standing(const SGuildOccupyInfo& zone) const;

    // The fight for one of them
    int MemMapIdx = 0;  // the chosen zone, from 0
    const SGuildOccupyInfo& GetSelectGuildBattleInfo() const { return MemOccupyInfo[MemMapIdx]; }
    static const DungeonBase* place(int zone);  // its name, what is told of it, and its map
    CGuildBattleDefenceInfo MemDefenceInfo;
    void SetDefence(const SGuildBattleDefence& told);
    int MemFightKeyCnt = 0, MemFightKeyMax = 0;  // fights that are left today, of so many
    void SetFightKeys(int used, int most);
    float MemDelayTime = 0;     // seconds until the player may look at a zone again
    bool MemACKPacket = false;  // the result is taken; the notice that shows it is still to come
    bool wasFree = false;       // the zone that was reported last: it needed no fight
    static void battleStart();  // leads on to the battle
    static void loadBattle();

private:
    std::array<int, 2> scores{};
};
inline CGuildBattleManager& guildBattle() { return CGuildBattleManager::GetInst(); }
