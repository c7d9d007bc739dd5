#include "features/item/growth/growth_results.h"
#include "features/item/upgrade_tabs.h"
#include "player/item_inventory_data_mgr.h"
#include "tests/game/sweep.h"

// Data for the test that opens every window: the windows in which items are strengthened and combined.
namespace {
ItemPtr owned(std::uint32_t code) {
    for (auto& [pk, item] : ownItems().MemAllItemDataList)
        if (item->BaseItem->Code == code) return item;
    return nullptr;
}

const SweepCase known[] = {{"NGUIItemUpgradePopup", [] { return Value(owned(10014)); }},
                           {"NGUIItemUpgradePopup", [] { return Value(owned(40022)); }},
                           {"NGUIItemUpgrade", [] { return Value(eItemUpgradeTab::CombinationMat); }},
                           {"NGUIItemUpgrade", [] { return Value(eItemUpgradeTab::CraftSkillBook); }},
                           {"CItemgrowth_UI_Popup_Result",
                            [] {
                                return Value(StrengthenResult{*owned(30003), {.level = 2, .percent = 250}});
                            }},
                           {"CItemgrowth_UI_Popup_Upgrade", [] { return Value(owned(20014)); }}};
}
