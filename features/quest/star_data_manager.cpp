#include "features/quest/star_data_manager.h"

#include "app/news.h"
#include "data/tables.h"
#include "engine/log.h"
#include "features/quest/event_manager.h"
#include "features/special/vevuve_data_manager.h"
#include "ui/get_item_popup.h"
#include "ui/open_window.h"

void CStarDataManager::ReciveSetting(const C2G_STAR_REWARD_ACK& ack) {
    const auto found = goals.find(ack.Code);
    if (found == goals.end())
        return Log::note("the server has given the reward for star goal {}, which is unknown", ack.Code);
    found->second.MemState = CServerStarData::taken;
    const auto type = found->second.MemType;

    const auto code = static_cast<std::uint32_t>(ack.Code);
    const auto* row = tables().GetStarData(code);
    if (!row)
        Log::error("star goal {} is not in its table, so no goal follows it", code);
    else if (const auto next = static_cast<std::int32_t>(row->NextID))
        goals.try_emplace(next, CServerStarData{type, next, 0});

    for (auto* name : {"CGUINormalDungoen", "CGUICollection_N_Reward_Popup"})
        if (auto* gauge = findOpenWindow<StarDisplay>(name)) gauge->StarDataUpdate();
    CNGUIGetItemPopup::show(CNGUIGetItemPopup::Star, code);
}

// After the reset time, this resets the stars in every frame, until the server sends the next reset time with the
// player's data.
void CStarDataManager::Update() {
    if (!resetTime || serverNow() < *resetTime) return;
    stars.arena_count = stars.townbattle_count = 0;
    for (auto& [code, goal] : goals)
        if (const auto type = static_cast<Common::eStarType>(goal.MemType);
            type == Common::eStarType::Arena || type == Common::eStarType::Warfare)
            goal.MemState = 0;
}

int CStarDataManager::GetStarCnt(Common::eStarType type) const {
    switch (type) {
        case Common::eStarType::Dungeon: return stars.dungeon_count;
        case Common::eStarType::Arena: return stars.arena_count;
        case Common::eStarType::Warfare: return stars.townbattle_count;
        case Common::eStarType::Collection: return stars.soldier_collection;
        case Common::eStarType::Vevuve: return vevuve().NowMyStarCountData();
        default: return 0;
    }
}

void CStarDataManager::SetSatrCnt(Common::eStarType type, int count) {
    switch (type) {
        case Common::eStarType::Dungeon: stars.dungeon_count = count; break;
        case Common::eStarType::Arena: stars.arena_count = count; break;
        case Common::eStarType::Warfare: stars.townbattle_count = count; break;
        case Common::eStarType::Collection: stars.soldier_collection = count; break;
        default: break;
    }
}

std::uint32_t CStarDataManager::GetNowID(Common::eStarType type) const {
    if (type == Common::eStarType::Vevuve) return vevuve().NowStarCode();
    for (auto& [code, goal] : goals)
        if (goal.MemType == static_cast<int>(type) && goal.MemState <= 1) return code;
    const auto* last = tables().MemStarData.last([&](auto& row) { return row.Type == type; });
    return last && !goals.empty() ? last->ID : 0;
}

int CStarDataManager::GetStarDataState(std::uint32_t code) const {
    const auto* row = tables().GetStarData(code);
    if (row && row->Type == Common::eStarType::Vevuve) return vevuve().stateOf(code);
    if (row && row->Type == Common::eStarType::EventDun)
        if (const auto* goal = events().GetEventDunRewardState(static_cast<int>(code))) return goal->MemState;
    const auto found = goals.find(static_cast<std::int32_t>(code));
    return found == goals.end() ? -1 : found->second.MemState;
}

bool CStarDataManager::rewardIsDue(Common::eStarType type) const {
    const auto* goal = tables().GetStarData(GetNowID(type));
    return goal && GetStarCnt(type) >= goal->MaxValue && !rewardIsTaken(goal->ID);
}

static const Listener eachFrame{News::frameRan, [] { CStarDataManager::GetInst().Update(); }, 2};
