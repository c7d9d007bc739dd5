#pragma once
#include "data/item_growth.h"
#include "player/item.h"

// An item before and after it is strengthened. The popup "CItemgrowth_UI_Popup_Result" is opened with this record. The
// popup for promotions, "CItemgrowth_UI_Popup_Upgrade", is opened with the item's ItemPtr.
struct StrengthenResult {
    static constexpr int highestLevel = 10;

    CItem before;
    ItemGrowth::Strengthened after;

    std::string levelText() const;  // the new level and the item's highest level
    std::string statText() const;   // the main stat at the new level
};
