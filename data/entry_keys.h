#pragma once
#include <functional>

#include "data/tables.h"
#include "protocol/records.h"

// The keys that a stage costs: none while an event opens it. The caller knows which events run now.
inline int entryKeys(std::uint32_t stage, const std::function<bool(ServerNet::Protocol::Tcp::EVENT_TYPE)>& runs) {
    using enum ServerNet::Protocol::Tcp::EVENT_TYPE;
    const auto* base = tables().GetDungeonBaseData(stage);
    const auto rows = tables().GetDungeonMonsterDB(stage);
    const bool tower = base && base->Type == Common::eMapType::Tower;
    return rows.empty() || runs(FREE_PASS_ALL) || (tower && runs(FREE_PASS_DESTINY)) ? 0 : rows.front()->KeyValue;
}
