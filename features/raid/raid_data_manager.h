#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/singleton.h"
#include "protocol/records.h"

// A raid: a beast, and the player's part in the fight against it.
struct RaidBossData {
    std::int64_t RoomPK = 0;
    std::int32_t BossCode = 0, BossLv = 0;
    DateTime BossEndTime{};
    std::int32_t BossMaxHp = 0, BossHP = 0;        // shared by all who fight it
    std::int32_t RoomState = 0;                    // 0: the beast lives; 1: it is beaten; 2: the reward was collected
    bool RewardState = false, EnterState = false;  // the player has taken the reward; has attacked or found the beast
    std::string FindUserName{};
    std::int32_t FindUserLv = 0;
    std::int32_t JoinMaxValue = 0, EnterKeyValue = 0;  // attacks for each player; keys for one attack
    bool NewMark = false;                              // beaten since the player last looked
    std::int32_t JoinMaxFriend = 31;                   // players who can fight the beast

    enum class Status { active, toCollect, collected, missed };
    Status status() const {
        if (RoomState == 0) return Status::active;
        return RewardState || RoomState == 2 ? Status::collected : EnterState ? Status::toCollect : Status::missed;
    }
    float health() const { return static_cast<float>(BossHP) / static_cast<float>(std::max(BossMaxHp, 1)); }
    std::string title() const;              // "Lv.3 Banefire"
    std::string finder(int foundBy) const;  // "Found by Lv.27 Robin"; foundBy: the id of "Found by Lv."
};

// A player in a raid's ranking by damage.
struct RaidRankData {
    std::int64_t UserPK = 0;
    std::int32_t UserLv = 0;
    std::string UserName{};
    std::int32_t LeaderCode = 0, AttCount = 0, DamageValue = 0, Rank = 0;
};

// The raids that the player can see: their own, and those of their friends.
class CRaidDataManager : public CSingleton<CRaidDataManager> {
public:
    std::int32_t GetRaidBossID = 0, GetRaidBossLevel = 0;  // of the beast that the last won stage has woken; 0: none

    std::vector<std::int64_t> RaidRoomPKData;      // in the order of the list
    std::vector<RaidRankData> RaidRewardUserList;  // of the room that was opened last
    std::int64_t RoomPK = 0;                       // the room of the last attack or reward

    const RaidBossData* GetRaidBossRoomData(std::int64_t room) const;  // null: unknown
    const RaidRankData* GetMyRankData() const;                         // null: the player has not attacked there
    bool canJoin(const RaidBossData& room) const;  // there is a free place, or the player has joined already
    int attacksLeft(const RaidBossData& room) const;

    // Messages from the server
    void setRooms(const std::vector<SRaidRoomInfo>& rooms);  // replaces all rooms
    void UpdateRoomInfo(const SRaidRoomInfo& data);
    void UpdateRoomInfoUI(const SRaidRoomInfo& data);  // somebody has found a beast
    void RaidBossListUpdate(const C2G_RAID_SEARCH_ACK& ack);
    void RaidBossRoomInfo(const C2G_RAID_SEARCH_DETAIL_ACK& ack);
    void SetRaidRewardBossRoomData(std::int64_t room, DateTime end);  // the beast was beaten
    void RaidBattleStart();
    void RaidRewardGet(const C2G_RAID_REWARD_ACK& ack);
    static void loadBattle();

    // Marks in the lobby
    bool CheckRaidBossRoom() const;  // there is something to fight or to collect
    bool IsNewRaidBossRoom() const;
    void DelNewRaidBossRoom();

private:
    std::map<std::int64_t, RaidBossData> MemRaidBossRoomData;
};
inline CRaidDataManager& raids() { return CRaidDataManager::GetInst(); }
