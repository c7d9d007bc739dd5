#pragma once
#include "app/time_manager.h"
#include "battle/opponent.h"
#include "data/dungeon_tables.h"
#include "data/guild_battle.h"
#include "engine/singleton.h"

struct CGuildBattleRankInfo : SGuildBattleRank {
    int Rank = 0;
};

// The defenders of the zone that the player looks at, with the hit points that each has left.
struct CGuildBattleDefenceInfo {
    std::int64_t userPk = 0;  // 0: nobody
    std::string nickname{};
    int board_type = 0, board_Level = -1;
    MatchFormation Soldier{};
    std::vector<std::int64_t> order{};  // the soldiers' keys in the server's order
    bool hasSoldiers() const;
};

// Today's battle between the player's guild and another one, as received from the server.
class CGuildBattleManager : public CSingleton<CGuildBattleManager> {
public:
    // The day
    DateTime MemResetBattleTime;  // end of the server's day; not set: no guild battle is known
    DateTime BattleTime, BattleEndTime;
    DateTime MemEndBattleTime;  // end of the last battle for which hasJustEnded() has returned true
    enum class Phase { onBreak, scheduled, running, over };
    Phase phase() const;
    bool hasJustEnded();  // returns true once for each battle
    bool endWasAnnounced() const { return MemEndBattleTime.ticks && MemEndBattleTime >= BattleEndTime; }
    void SetBattleTime(const C2G_GUILD_BATTLE_TIME_NTF& ntf);

    // The guilds: the player's own first, then the opponent. The other entries stay empty.
    std::array<SGuildBattleInfo, 5> MemGuildInfo;
    std::vector<SGuildBattleJoinMember> MemJoinMember;  // participants from the player's guild
    std::vector<CGuildBattleRankInfo> MemRankInfo;      // all guilds of the season, best first
    void SetGuildBattleInfo(const std::vector<SGuildBattleInfo>& guilds, std::vector<SGuildBattleJoinMember> members);
    void SetRankInfo(const std::vector<SGuildBattleRank>& guilds);
    const SGuildBattleInfo& GetMYGuildBattleInfo() const { return MemGuildInfo[0]; }
    const SGuildBattleInfo& GetEnemyGuildBattleInfo() const { return MemGuildInfo[1]; }
    const SGuildBattleInfo* GetGuildBattleInfo(std::int64_t guild) const;  // null: not in today's battle
    bool hasJoined() const;

    // The zones
    std::array<SGuildOccupyInfo, GuildBattle::zones> MemOccupyInfo;
    void SetOccupy(const std::vector<SGuildOccupyInfo>& zones, int ally, int enemy);  // `ally`, `enemy`: the scores
    // `side` is 0 for the player's guild, 1 for the opponent.
    int score(int side) const;  // including what its zones have earned since the last update
    int zonesHeld(int side) const;
    bool IsMyOccupyInfo() const;  // the player holds a zone
    // `open` can be taken, `reserved` is kept for the guild that has won it.
    enum class ZoneStatus { open, reserved, ours, theirs };
    ZoneStatus statusOf(const SGuildOccupyInfo& zone) const;

    // The fight for a zone
    int MemMapIdx = 0;  // the chosen zone, from 0
    const SGuildOccupyInfo& GetSelectGuildBattleInfo() const { return MemOccupyInfo[MemMapIdx]; }
    static const DungeonBase* stageOf(int zone);  // its name, description and map
    CGuildBattleDefenceInfo MemDefenceInfo;
    void SetDefence(const SGuildBattleDefence& defence);
    int MemFightKeyCnt = 0, MemFightKeyMax = 0;  // fights left today, and the daily limit
    void SetFightKeys(int used, int limit);
    float MemDelayTime = 0;     // seconds until the player can open a zone again
    bool MemACKPacket = false;  // the result was accepted; it is shown with the next notification
    bool zoneWasFree = false;   // the last request was for a zone that needed no fight
    static void battleStart();  // calls loadBattle(), after the team's march if the formation window is open
    static void loadBattle();

private:
    std::array<int, 2> scores{};
};
inline CGuildBattleManager& guildBattle() { return CGuildBattleManager::GetInst(); }
