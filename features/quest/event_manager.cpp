#include "features/quest/event_manager.h"

#include "data/shop_rules.h"
#include "data/tables.h"
#include "engine/log.h"
#include "player/item_inventory_data_mgr.h"
#include "player/player_manager.h"

using std::chrono::hours, std::chrono::minutes;

int CEventData::code() const { return std::abs(EventValue) < 2e9f ? static_cast<int>(EventValue) : 0; }

// An event begins and ends on one day.
void CEventManager::SettingServerData(const C2G_PROCESS_EVENT_ACK& ack) {
    MemEventList.clear();
    for (auto& told : ack.Process_Event) {
        const auto at = [&](int hour, int minute) {
            return DateTime(told.starttime.day()) + hours(std::clamp(hour, 0, 24)) + minutes(std::clamp(minute, 0, 60));
        };
        MemEventList.push_back({static_cast<EVENT_TYPE>(told.eventtype), at(told.start_hour, told.start_min),
                                at(told.end_hour, told.end_min), told.value});
    }
}

const CEventData* CEventManager::GetEventData(EVENT_TYPE type) const {
    const auto now = CTimeManager::GetInst().GetNowTime();
    for (auto& event : MemEventList)
        if (event.Type == type && event.StartTime <= now && now < event.EndTime) return &event;
    return nullptr;
}

std::vector<CEventData> CEventManager::GetNowEventList() const {
    const auto now = CTimeManager::GetInst().GetNowTime();
    auto running = MemEventList;
    std::erase_if(running, [now](auto& event) { return now < event.StartTime || event.EndTime <= now; });
    return running;
}

void CEventManager::SetServerDataSelect(const STR_KeyReward& told) {
    MemProgressCount = told.process_count;
    if (const auto* step = COtherXMLParser::GetInst().MemKeyRewardData.find(MemProgressCount))
        MemKeyRewardLastTime = told.lastrewardtime + std::chrono::seconds(step->Time);
}

void CEventManager::SetKeyRewardInit() { SetServerDataSelect({1, CTimeManager::GetInst().GetNowTime()}); }

bool CEventManager::SetKeyGetTimeState() const {
    return COtherXMLParser::GetInst().MemKeyRewardData.contains(MemProgressCount) &&
           MemKeyRewardLastTime < CTimeManager::GetInst().GetNowTime();
}

bool CEventManager::CheckGrowPackageReward() const {
    if (!CItemInventoryDataMgr::GetInst().MemPremiumBuyIndexList.contains(Shop::growthPackage)) return false;
    for (int i = 0; i < std::ssize(MemEventType3.State); ++i) {
        const auto* step = COtherXMLParser::GetInst().MemGrowPackageData.find(i + 1);
        if (step && !MemEventType3.State[i] && CPlayerManager::GetInst().MemPlayerData.Level >= step->Level)
            return true;
    }
    return false;
}

bool CEventManager::CheckEventRoulette() const {
    const auto wheel = COtherXMLParser::GetInst().GetRouletteInfo();
    return MemEventRoultte.BuyCnt < wheel.MaxValue && MemEventRoultte.count >= wheel.MinusCount;
}

bool CEventManager::EventType2NewChack() const {
    notBuiltYet("the player's progress in events");
    return false;
}

void CEventManager::EventDunInit() { notBuiltYet("the player's progress in events"); }
