#include "features/special/panther_reward.h"
#include "player/item_inventory_data_mgr.h"
#include "tests/game/sweep.h"

namespace {
ItemPtr owned(std::uint32_t code) {
    for (auto& [pk, item] : CItemInventoryDataMgr::GetInst().MemAllItemDataList)
        if (item->BaseItem->Code == code) return item;
    return nullptr;
}

const Swept wornBow{"NGUIItemUpgradePopup", [] { return Value(owned(10014)); }};
const Swept book{"NGUIItemUpgradePopup", [] { return Value(owned(40022)); }};
}
