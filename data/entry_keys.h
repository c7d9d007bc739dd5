#pragma once
#include <functional>

#include "data/stage_id.h"
#include "data/tables.h"
#include "protocol/records.h"

// The keys that a stage costs: none while an event opens it. The caller knows which events run now.
inline int entryKeys(std::uint32_t stage, const std::function<bool(ServerNet::Protocol::Tcp::EVENT_TYPE)>& runs) {
    using enum ServerNet::Protocol::Tcp::EVENT_TYPE;
    const auto* base = tables().GetDungeonBaseData(stage);
    const auto rows = tables().GetDungeonMonsterDB(stage);
    auto pass = FREE_PASS_ALL;
    switch (base ? base->Type : Common::eMapType::Normal) {
        using enum Common::eMapType;
        case Normal:
        case Boss: pass = FREE_PASS_DUNGEON; break;
        case Hell:  // the crusade's stages are of the same kind
            if (StageId::world(stage) == 5) pass = FREE_PASS_BURNINGCRUSADE;
            break;
        case Tower: pass = FREE_PASS_DESTINY; break;
        case Dailly: pass = FREE_PASS_ANCIENTTEMPLE; break;
        default: break;
    }
    return rows.empty() || runs(FREE_PASS_ALL) || runs(pass) ? 0 : rows.front()->KeyValue;
}
