#include "features/quest/event_manager.h"

#include "data/shop_rules.h"
#include "data/tables.h"
#include "engine/log.h"
#include "player/item_inventory_data_mgr.h"
#include "player/player_manager.h"
#include "ui/get_item_popup.h"
#include "ui/open_window.h"

using std::chrono::hours, std::chrono::minutes;

void EventDisplay::redraw(const std::string& className) {
    if (auto* display = findOpenWindow<EventDisplay>(className)) display->EventDataUpdate();
}

int CEventData::code() const { return std::abs(EventValue) < 2e9f ? static_cast<int>(EventValue) : 0; }

// An event ends on the day on which it starts.
void CEventManager::SettingServerData(const C2G_PROCESS_EVENT_ACK& ack) {
    MemEventList.clear();
    for (auto& event : ack.Process_Event) {
        const auto at = [&](int hour, int minute) {
            return DateTime(event.starttime.day()) + hours(std::clamp(hour, 0, 24)) +
                   minutes(std::clamp(minute, 0, 60));
        };
        MemEventList.push_back({static_cast<EVENT_TYPE>(event.eventtype), at(event.start_hour, event.start_min),
                                at(event.end_hour, event.end_min), event.value});
    }
}

const CEventData* CEventManager::GetEventData(EVENT_TYPE type) const {
    const auto now = serverNow();
    for (auto& event : MemEventList)
        if (event.Type == type && event.StartTime <= now && now < event.EndTime) return &event;
    return nullptr;
}

std::vector<CEventData> CEventManager::GetNowEventList() const {
    const auto now = serverNow();
    auto running = MemEventList;
    std::erase_if(running, [now](auto& event) { return now < event.StartTime || event.EndTime <= now; });
    return running;
}

void CEventManager::SetServerDataSelect(const STR_KeyReward& reward) {
    MemProgressCount = reward.process_count;
    if (const auto* step = tables().MemKeyRewardData.find(MemProgressCount))
        MemKeyRewardLastTime = reward.lastrewardtime + std::chrono::seconds(step->Time);
}

void CEventManager::SetKeyRewardInit() { SetServerDataSelect({1, serverNow()}); }

bool CEventManager::SetKeyGetTimeState() const {
    return tables().MemKeyRewardData.contains(MemProgressCount) && MemKeyRewardLastTime < serverNow();
}

void CEventManager::EventDataLoad(const C2G_PLAY_EVENT_LOAD_ACK& ack) {
    MemEventType1 = {ack.AurelPiece.buy_count, ack.AurelPiece.count, ack.AurelPiece.rewardInfo};
    MemEventType2.clear();
    for (auto& entry : ack.LevelUp.Info) MemEventType2.push_back({entry.level, entry.state});
    MemEventRoultte = {ack.Roulette.count, ack.Roulette.buy_count};
    MemEventDungeon.RewardInfo.clear();
    updateDungeon(ack.Dungeon);
}

void CEventManager::EventDataUpdate(const C2G_PLAY_EVENT_UPDATE_ACK& ack) {
    switch (ack.type) {
        case 1: EventType1DataUpdate(ack.value); break;
        case 2: MemEventRoultte.count = ack.value; break;
        case 4:
            EventType2DataUpdate(ack.level_event_type, ack.level_event_state);
            EventDisplay::redraw("CGUIEventType2");
            break;
        default: Log::error("the server has updated an event of the unknown type {}", ack.type);
    }
}

// A row's PriceIcon is the code of the event to which the row belongs.
const CEventType1Data* CEventManager::exchangeRow(int slot) const {
    return tables().MemEventType1.first([&, code = std::to_string(MemAncientEvent)](auto& row) {
        return row.Index == slot + 1 && row.PriceIcon == code;
    });
}

void CEventManager::EventType1Ack(const C2G_PLAY_EVENT_AUREL_PIECE_REWARD_ACK& ack) {
    auto& entries = MemEventType1.rewardInfo;
    if (const auto entry = std::ranges::find(entries, ack.Index, &SEventDungeonRewardInfo::index);
        entry != entries.end())
        entry->state = static_cast<std::uint8_t>(ack.State);
    if (const auto* row = exchangeRow(SelectEventType1Index))
        CNGUIGetItemPopup::showGift({row->RewardIcon, std::string(row->RewardText.localized())});
}

void CEventManager::InitEventType1() {
    MemEventType1.CostValue = 0;
    MemEventType1.rewardInfo.clear();
    for (std::uint8_t index = 1; index <= 6; ++index) MemEventType1.rewardInfo.push_back({index, 0});
}

void CEventManager::EventType2DataUpdate(int level, int state) {
    for (auto& entry : MemEventType2)
        if (entry.Value == level) entry.State = state;
}

// The server sends the entry's new state in another message.
void CEventManager::EventType2Ack() const {
    const auto& rows = tables().MemEventType2;
    if (SelectEventType2Index >= std::ssize(rows)) return;
    const auto& row = rows[SelectEventType2Index];
    CNGUIGetItemPopup::showGift({row.Icon, std::string(row.RewardText.localized())});
}

void CEventManager::SetGrowPackageState(const C2G_GROW_PACKAGE_LOAD_ACK& ack) {
    MemEventType3.State = {
        1, ack.level5_state, ack.level10_state, ack.level20_state, ack.level30_state, ack.level40_state};
}

void CEventManager::GetGrowPackageReward(const C2G_GROW_PACKAGE_REWARD_ACK& ack) {
    for (int slot = 0; slot < std::ssize(MemEventType3.State); ++slot)
        if (const auto* step = tables().MemGrowPackageData.find(slot + 1); step && step->Level == ack.Level) {
            MemEventType3.State[slot] = 1;
            EventDisplay::redraw("CGUIEventType3");
            return CNGUIGetItemPopup::show(CNGUIGetItemPopup::Mail, step->RewardCode);
        }
}

bool CEventManager::growthStepIsDue(int slot) const {
    const auto* step = tables().MemGrowPackageData.find(slot + 1);
    return ownItems().MemPremiumBuyIndexList.contains(Shop::growthPackage) && step && !MemEventType3.State[slot] &&
           player().Level >= step->Level;
}

void CEventManager::EventDungeonDataUpdate(const C2G_PLAY_EVENT_UPDATE_DUNGEON_ACK& ack) { updateDungeon(ack.Dungeon); }

void CEventManager::updateDungeon(const SPlayEventDungeon& dungeon) {
    MemEventDungeon.DunClearCnt = {dungeon.dungeon1, dungeon.dungeon2, dungeon.dungeon3, dungeon.dungeon4};
    MemEventDungeon.DunPlayCnt = dungeon.playcount;
    auto& goals = MemEventDungeon.RewardInfo;
    for (auto& one : dungeon.rewardInfo)
        if (const auto goal = std::ranges::find(goals, one.index, &CServerStarData::MemCode); goal != goals.end())
            goal->MemState = one.state;
        else
            goals.push_back({static_cast<std::int32_t>(Common::eStarType::EventDun), one.index, one.state});
    EventDisplay::redraw("CGUIEventDungeonPopup");
}

// ack.Check is the goal's number.
void CEventManager::EventDunRewardAck(const C2G_PLAY_EVENT_DUNGEON_REWARD_ACK& ack) {
    if (!ack.Check) return;
    auto* goal = GetEventDunRewardState(ack.Check);
    if (!goal)
        return Log::note("the server has given the reward for goal {} of the event stages, which is unknown",
                         ack.Check);
    goal->MemState = CServerStarData::taken;
    EventDisplay::redraw("CGUIEventDungeonPopup");
    CNGUIGetItemPopup::show(CNGUIGetItemPopup::Star, ack.Check);
}

CServerStarData* CEventManager::GetEventDunRewardState(int index) {
    auto& goals = MemEventDungeon.RewardInfo;
    const auto goal = std::ranges::find(goals, index, &CServerStarData::MemCode);
    return goal != goals.end() ? &*goal : goals.empty() ? nullptr : &goals.back();
}

int CEventManager::GetNowEventDunPlayRewardCode() const {
    for (auto& goal : MemEventDungeon.RewardInfo)
        if (goal.MemState < CServerStarData::taken) return goal.MemCode;
    return MemEventDungeon.RewardInfo.empty() ? 0 : MemEventDungeon.RewardInfo.back().MemCode;
}

bool CEventManager::EventType2NewChack() const {
    for (std::size_t i = 0; i < std::min(MemEventType2.size(), tables().MemEventType2.size()); ++i)
        if (MemEventType2[i].State == CEventType2::ready) return true;
    return false;
}

bool CEventManager::CheckEventRoulette() const {
    const auto wheel = tables().GetRouletteInfo();
    return MemEventRoultte.BuyCnt < wheel.MaxValue && MemEventRoultte.count >= wheel.MinusCount;
}

bool CEventManager::CheckGrowPackageReward() const {
    for (int slot = 0; slot < std::ssize(MemEventType3.State); ++slot)
        if (growthStepIsDue(slot)) return true;
    return false;
}

// A step's index is also its bit in CaratReward, which holds the steps taken.
bool CEventManager::AccumulateBonusNewChack() {
    const auto& steps = tables().MemCaratAccrueData;
    return std::ranges::any_of(steps.keys(), [&](std::int32_t index) {
        return !(static_cast<std::int32_t>(player().CaratReward) & index) &&
               player().CashSavePoint >= steps.group(index).front()->Cash;
    });
}

// Not called by the game

bool CEventManager::EventType1NewChack() const {
    return tables().MemEventType1.first([&](auto& row) { return MemEventType1.CostValue >= row.Price; }) != nullptr;
}

bool CEventManager::CaratPurchaseNewChack() {
    const auto& packs = tables().MemCaratPackData;
    return std::ranges::any_of(packs.keys(), [&](std::int32_t index) {
        const auto& pack = *packs.group(index).front();
        return player().Level >= pack.Level && player().Cash() >= pack.Cost;
    });
}
