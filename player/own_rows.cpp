// Table look-ups for the current player.
#include "data/tables.h"
#include "player/player_manager.h"

std::optional<CVipData> PlayerTables::GetVipOtherData(Common::eVipContents content) const {
    if (content == Common::eVipContents::eHellKeyMax) return CVipData{.Value = static_cast<std::int32_t>(hellKeys_())};
    if (content != Common::eVipContents::eKeyMax) return GetVipOtherData(content, player().VipLevel);
    const auto level = MemPlayerExpData.find(player().Level);
    return level ? std::optional(CVipData{.Value = level->MaxKey}) : std::nullopt;
}

// Not called by the game

CVipExp* PlayerTables::GetVipExpMaxData() const { return GetVipExpMaxData(player().VipLevel); }
CSiegeInfoData* SiegeTables::GetSiegeInfo() const { return GetSiegeInfo(player().Level); }
