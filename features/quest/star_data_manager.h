#pragma once
#include <optional>

#include "app/time_manager.h"
#include "data/dungeon_tables.h"
#include "protocol/records.h"

// A goal for a star.
struct CServerStarData {
    static constexpr std::int32_t taken = 2;
    std::int32_t MemType = 0, MemCode = 0, MemState = 0;
};

// A window with a gauge of stars.
class StarDisplay {
public:
    virtual ~StarDisplay() = default;
    virtual void StarDataUpdate() = 0;  // a reward has been taken
};

// The player's stars of each kind, and the goals that they lead to.
class CStarDataManager : public CSingleton<CStarDataManager> {
public:
    SStar stars;
    std::map<std::int32_t, CServerStarData> goals;  // by code
    std::optional<DateTime> resetTime;              // of the arena and the sieges
    void ServerDataSetting(const SStar& count, const std::vector<SStarCondition>& list, DateTime reset) {
        stars = count;
        goals.clear();
        for (auto& goal : list) goals[goal.code] = {goal.type, goal.code, goal.state};
        resetTime = reset;
    }
    void ReciveSetting(const C2G_STAR_REWARD_ACK& ack);  // a goal's reward has gone to the mail box
    void Update();

    int GetStarCnt(Common::eStarType type) const;
    void SetSatrCnt(Common::eStarType type, int count);
    std::uint32_t GetNowID(Common::eStarType type) const;  // the goal that the player works on, or the last
    int GetStarDataState(std::uint32_t code) const;        // -1: the server has not told of it
    bool rewardIsTaken(std::uint32_t code) const { return GetStarDataState(code) == CServerStarData::taken; }
    bool rewardIsDue(Common::eStarType type) const;  // that goal is reached, and its reward not taken
};
inline CStarDataManager& stars() { return CStarDataManager::GetInst(); }
