#include "features/quest/star_data_manager.h"

#include "app/news.h"
#include "data/tables.h"

int CStarDataManager::GetStarCnt(Common::eStarType type) const {
    switch (type) {
        case Common::eStarType::Dungeon: return stars.dungeon_count;
        case Common::eStarType::Arena: return stars.arena_count;
        case Common::eStarType::Warfare: return stars.townbattle_count;
        case Common::eStarType::Collection: return stars.soldier_collection;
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
    for (auto& [code, goal] : goals)
        if (goal.MemType == static_cast<int>(type) && goal.MemState <= 1) return code;
    const auto* last = COtherXMLParser::GetInst().MemStarData.last([&](auto& row) { return row.Type == type; });
    return last && !goals.empty() ? last->ID : 0;
}

int CStarDataManager::GetStarDataState(std::uint32_t code) const {
    const auto found = goals.find(static_cast<std::int32_t>(code));
    return found == goals.end() ? -1 : found->second.MemState;
}

bool CStarDataManager::rewardIsDue(Common::eStarType type) const {
    const auto* goal = COtherXMLParser::GetInst().GetStarData(GetNowID(type));
    return goal && GetStarCnt(type) >= goal->MaxValue && GetStarDataState(goal->ID) != 2;
}

static const Listener eachFrame{News::frameRan, [] { CStarDataManager::GetInst().Update(); }, 2};
