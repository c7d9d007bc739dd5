#pragma once
#include <functional>

#include "data/stage_id.h"
#include "data/tables.h"
#include "protocol/records.h"

// Returns how many keys a stage costs: 0 while an event makes it free. `runs` tells whether an event is running.
inline int entryKeys(std::uint32_t stage, const std::function<bool(ServerNet::Protocol::Tcp::EVENT_TYPE)>& runs) {
    using enum ServerNet::Protocol::Tcp::EVENT_TYPE;
    const auto* base = tables().GetDungeonBaseData(stage);
    const auto rows = tables().GetDungeonMonsterDB(stage);
    auto pass = FREE_PASS_ALL;
    switch (base ? base->Type : Common::eMapType::Normal) {
        using enum Common::eMapType;
        case Normal:
        case Boss: pass = FREE_PASS_DUNGEON; break;
        case Hell:  // crusade stages are of this type too
            if (StageId::world(stage) == 5) pass = FREE_PASS_BURNINGCRUSADE;
            break;
        case Tower: pass = FREE_PASS_DESTINY; break;
        case Dailly: pass = FREE_PASS_ANCIENTTEMPLE; break;
        default: break;
    }
    return rows.empty() || runs(FREE_PASS_ALL) || runs(pass) ? 0 : rows.front()->KeyValue;
}
