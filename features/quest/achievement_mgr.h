#pragma once
#include <deque>
#include <map>
#include <optional>

#include "data/event_tables.h"
#include "engine/singleton.h"
#include "player/all_result_data.h"
#include "protocol/records.h"

// The server's record of an achievement.
struct CServerAchievement {
    static constexpr std::int32_t taken = 2;
    std::uint32_t code = 0;
    std::int32_t state = 0;
};

namespace Common {
// Completed achievements first, then by code. AchievementSort2 also moves those whose reward was taken to the end.
bool AchievementSort(const AchievementData* a, const AchievementData* b);
bool AchievementSort2(const AchievementData* a, const AchievementData* b);
}

// The player's achievements and their rewards. The progress is kept in the rows of the achievements' table.
class AchievementMgr : public CSingleton<AchievementMgr> {
public:
    using List = std::vector<AchievementData*>;
    enum eTabs { Daily, Week, Normal };

    List MemDailyAchievementList, MemWeekAchievementList, MemNormalAchievementList;
    List& listOf(eTabs tab);
    std::map<std::int64_t, CServerAchievement> MemServerAchievement;  // by the server's key
    bool MemNewState = false;                                         // there is a reward to take
    int m_RewardVP = 0;  // VP, the item market's points, that come with the requested crystals

    static bool isComplete(const AchievementData& row) { return row.MemNowValue >= row.MemMaxValue; }
    bool isTaken(const AchievementData& row) const;
    bool isDue(const AchievementData& row) const { return isComplete(row) && !isTaken(row); }

    // Messages from the server
    void Setting(const std::vector<SAchievement>& list);
    void AchievementUpDate(const C2G_UPDATE_ACHIEVEMEN_ACK& ack);
    void ResetDailyAchievement(const std::vector<SAchievement>& list);  // updates only known achievements
    void ResultSetting(const C2G_ACHIEVEMENT_REWARD_ACK& ack);

    void RequestResult(std::uint32_t code);
    // Adds a currency. The gain is shown in a popup, or added to `sum`, which is shown later.
    void addCurrency(Common::eAchievementResultType kind, std::int32_t value, CAllResultData* sum = nullptr);
    void AllReciveSetting(eTabs tab);  // takes all rewards of a tab that are currencies, one after the other
    static void DirectNavi(std::uint32_t criterion);  // opens the screen where the player can make progress

    // Not called by the game:
    bool CheckCompelete(eTabs tab) { return !claimableCurrencies(tab).empty(); }
    static bool CheckStartAhevement(std::uint32_t code);  // true: this star of a stage is earned
    // Replaces an achievement by the next one of its series. If there is none (0), or if it is a daily one, its reward
    // counts as taken.
    void ChangeAchievement(Common::eAchievementType type, std::uint32_t oldcode, std::uint32_t newcode);

private:
    List* listOf(Common::eAchievementType type);
    AchievementData* rowOf(std::int64_t pk) const;
    void AddAchievement(AchievementData& row, std::int64_t pk, std::int64_t count, bool popupopen);
    void RemoveAchievement(const AchievementData& row);
    bool CheckComplete() const;
    std::deque<std::uint32_t> claimableCurrencies(eTabs tab);
    void addReward(const C2G_ACHIEVEMENT_REWARD_ACK& ack);

    // While all rewards are being taken: the codes still to be requested, and the gains so far
    std::deque<std::uint32_t> MemAllRecieveList;
    std::optional<CAllResultData> MemPopupData;
};
inline AchievementMgr& achievements() { return AchievementMgr::GetInst(); }
