#pragma once
#include <optional>

#include "app/time_manager.h"
#include "data/dungeon_tables.h"
#include "protocol/records.h"

// The player's progress with a goal, which pays a reward for a number of stars.
struct CServerStarData {
    static constexpr std::int32_t taken = 2;
    std::int32_t MemType = 0, MemCode = 0;
    std::int32_t MemState = 0;  // below `taken`: the reward hasn't been taken
};

// A window with a gauge of stars.
class StarDisplay {
public:
    virtual ~StarDisplay() = default;
    virtual void StarDataUpdate() = 0;  // called when a reward was taken
};

// The player's stars of each kind, and the goals that pay rewards for them.
class CStarDataManager : public CSingleton<CStarDataManager> {
public:
    SStar stars;
    std::map<std::int32_t, CServerStarData> goals;  // by code
    std::optional<DateTime> resetTime;              // when the stars of the arena and the sieges are reset
    void ServerDataSetting(const SStar& count, const std::vector<SStarCondition>& list, DateTime reset) {
        stars = count;
        goals.clear();
        for (auto& goal : list) goals[goal.code] = {goal.type, goal.code, goal.state};
        resetTime = reset;
    }
    void ReciveSetting(const C2G_STAR_REWARD_ACK& ack);  // a goal's reward was sent to the mailbox
    void Update();  // resets the stars of the arena and the sieges when they are due

    int GetStarCnt(Common::eStarType type) const;
    void SetSatrCnt(Common::eStarType type, int count);
    std::uint32_t GetNowID(Common::eStarType type) const;  // the current goal, or the last one
    int GetStarDataState(std::uint32_t code) const;        // -1: unknown to the server
    bool rewardIsTaken(std::uint32_t code) const { return GetStarDataState(code) == CServerStarData::taken; }
    bool rewardIsDue(Common::eStarType type) const;  // the current goal is reached, and its reward not taken
};
inline CStarDataManager& stars() { return CStarDataManager::GetInst(); }
