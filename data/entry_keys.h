#pragma once
#include <functional>

#include "data/stage_id.h"
#include "data/tables.h"
#include "protocol/records.h"

// Returns how many keys a stage costs: 0 while an event makes it free. `isRunning` tells whether an event is running.
inline int entryKeys(std::uint32_t stage, const std::function<bool(ServerNet::Protocol::Tcp::EVENT_TYPE)>& isRunning) {
    using enum ServerNet::Protocol::Tcp::EVENT_TYPE;
    const auto* base = tables().GetDungeonBaseData(stage);
    const auto rows = tables().GetDungeonMonsterDB(stage);
    auto freePass = FREE_PASS_ALL;
    switch (base ? base->Type : Common::eMapType::Normal) {
        using enum Common::eMapType;
        case Normal:
        case Boss: freePass = FREE_PASS_DUNGEON; break;
        case Hell:  // crusade stages have this type too, and a free pass of their own; hell stages have none
            if (StageId::world(stage) == 5) freePass = FREE_PASS_BURNINGCRUSADE;
            break;
        case Tower: freePass = FREE_PASS_DESTINY; break;
        case Dailly: freePass = FREE_PASS_ANCIENTTEMPLE; break;
        default: break;
    }
    return rows.empty() || isRunning(FREE_PASS_ALL) || isRunning(freePass) ? 0 : rows.front()->KeyValue;
}
