#include "data/event_tables.h"

EventTables::EventTables() = default;

namespace {
void goalColumns(Columns& c, const AchievementData& r) {
    c("code", r.MemCode);
    c("tab", r.MemTabType);
    c("counts", r.MemCriterionType);
    c("target", r.MemMaxValue);
    c("rewardType", r.MemResultType);
    c("reward", r.MemResultValue);
    c("next", r.MemNextCode);
    c("icon", r.MemIconCode);
    c("stage", r.MemDungeonID);
    c("start", r.MemStartTime);
    c("end", r.MemEndTime);
}
}

void columns(Columns& c, const AchievementData& r) {
    goalColumns(c, r);
    c("title", r.MemTitle);
    c("text", r.MemText);
    c.since(5, "rewardText", r.MemRewardString);
}

void columns(Columns& c, const StarAchievementData& r) { goalColumns(c, r); }

void columns(Columns& c, const CAttendanceData& r) {
    c("day", r.Day);
    c("vip", r.VipLevel);
    c("reward", r.MailRewardCode);
}

void columns(Columns& c, const C7AttendanceData& r) {
    c("reward", r.MailRewardCode);
    c("day", r.Day);
}

void columns(Columns& c, const CAttendanceVipInfo& r) {
    c("day", r.Day);
    c("vip", r.VipLevel);
}

void columns(Columns& c, const CEventType1Data& r) {
    c("index", r.Index);
    c("reward", r.RewardCode);
    c("price", r.Price);
    c("priceIcon", r.PriceIcon);
    c("icon", r.RewardIcon);
    c("text", r.RewardText);
    c("size", r.RewardTextSize);
}

void columns(Columns& c, const CEventType2Data& r) {
    c("index", r.Index);
    c("level", r.Level);
    c("reward", r.RewardCode);
    c("icon", r.Icon);
    c("text", r.RewardText);
    c("size", r.RewardTextSize);
}

void columns(Columns& c, const CRouletteRewardData& r) {
    c("index", r.Index);
    c("reward", r.RewardCode);
    c("percent", r.Percent);
}

void columns(Columns& c, const CRouletteInfo& r) {
    c("icon", r.IconNum);
    c("spins", r.MaxValue);
    c("points", r.MinusCount);
}

void columns(Columns& c, const CPlayEventAttendanceBase& r) {
    c("index", r.Index);
    c("type", r.Type);
    c("day", r.Day);
    c("reward", r.RewardCode);
    c("icon", r.IconNumber);
    c("text", r.RewardText);
    c("size", r.RewardTextSize);
}

void columns(Columns& c, const COtherEventData& r) {
    c("id", r.ID);
    c("type", r.EventType);
    c("icon", r.IconNum);
    c("name", r.EventName);
    c("info", r.EventInfo);
}

void columns(Columns& c, const CAccessTimeReward& r) {
    c("index", r.Index);
    c("seconds", r.Time);
    c("type1", r.ItemType[0]);
    c("value1", r.ItemValue[0]);
    c("icon1", r.IconNum[0]);
    c("type2", r.ItemType[1]);
    c("value2", r.ItemValue[1]);
    c("icon2", r.IconNum[1]);
}

void columns(Columns& c, const CKeyReward& r) {
    c("index", r.Index);
    c("keys", r.Key);
    c("seconds", r.Time);
    c("icon", r.IconNum);
}

CAttendanceData* EventTables::GetAttendanceData(std::int32_t day, std::int32_t vipLevel) const {
    const auto rows = MemAttendanceData.group(day);
    for (auto row : rows)
        if (rows.size() == 1 || row->VipLevel == vipLevel) return row;
    return nullptr;
}

COtherEventData* EventTables::GetOtherEventData(std::int32_t type) const {
    return MemEventDataList.first([&](auto& row) { return row.EventType == type; });
}

CRouletteInfo EventTables::GetRouletteInfo() const {
    return MemRouletteInfo.empty() ? CRouletteInfo() : MemRouletteInfo[MemRouletteInfo.size() - 1];
}
