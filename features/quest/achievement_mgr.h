#pragma once
#include <deque>
#include <map>
#include <optional>

#include "data/event_tables.h"
#include "engine/singleton.h"
#include "player/all_result_data.h"
#include "protocol/records.h"

struct CServerAchievement {
    static constexpr std::int32_t taken = 2;
    std::uint32_t code = 0;
    std::int32_t state = 0;
};

namespace Common {
// Complete ones first, then by code. The second order puts those that are taken last.
bool AchievementSort(const AchievementData* a, const AchievementData* b);
bool AchievementSort2(const AchievementData* a, const AchievementData* b);
}

// How far the player is with each achievement, and what they pay. The progress stands in the rows of the table.
class AchievementMgr : public CSingleton<AchievementMgr> {
public:
    using List = std::vector<AchievementData*>;
    enum eTabs { Daily, Week, Normal };

    List MemDailyAchievementList, MemWeekAchievementList, MemNormalAchievementList;
    List& listOf(eTabs tab);
    std::map<std::int64_t, CServerAchievement> MemServerAchievement;  // by the server's key
    bool MemNewState = false;                                         // one is complete, and its reward not taken
    int m_RewardVP = 0;  // the market's points that come with the crystals asked for

    static bool isComplete(const AchievementData& row) { return row.MemNowValue >= row.MemMaxValue; }
    bool isTaken(const AchievementData& row) const;
    bool isDue(const AchievementData& row) const { return isComplete(row) && !isTaken(row); }
    bool CheckCompelete(eTabs tab) { return !dueCurrencies(tab).empty(); }
    static bool CheckStartAhevement(std::uint32_t code);  // a stage's star is earned

    // What the server tells
    void Setting(const std::vector<SAchievement>& list);
    void AchievementUpDate(const C2G_UPDATE_ACHIEVEMEN_ACK& ack);
    void ResetDailyAchievement(const std::vector<SAchievement>& list);  // of those that are known
    void ResultSetting(const C2G_ACHIEVEMENT_REWARD_ACK& ack);

    void RequestResult(std::uint32_t code);
    // And tells the player, or adds it to what they are told later.
    void gainCurrency(Common::eAchievementResultType kind, std::int32_t value, CAllResultData* sum = nullptr);
    void AllReciveSetting(eTabs tab);  // asks for one after the other of those that pay a currency
    void ChangeAchievement(Common::eAchievementType type, std::uint32_t oldcode, std::uint32_t newcode);
    static void DirectNavi(std::uint32_t criterion);  // to the screen where that is done

private:
    List* listOf(Common::eAchievementType type);
    AchievementData* rowOf(std::int64_t pk) const;
    void AddAchievement(AchievementData& row, std::int64_t pk, std::int64_t count, bool popupopen);
    void RemoveAchievement(const AchievementData& row);
    bool CheckComplete() const;
    std::deque<std::uint32_t> dueCurrencies(eTabs tab);
    void gain(const C2G_ACHIEVEMENT_REWARD_ACK& ack);

    // While all are being taken: the codes still to come, and the gains so far
    std::deque<std::uint32_t> MemAllRecieveList;
    std::optional<CAllResultData> MemPopupData;
};
inline AchievementMgr& achievements() { return AchievementMgr::GetInst(); }
