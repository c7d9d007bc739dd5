#pragma once
#include "data/item_growth.h"
#include "player/item.h"

// What "CItemgrowth_UI_Popup_Result" is opened with. "CItemgrowth_UI_Popup_Upgrade" takes the new item's ItemPtr.
struct StrengthenResult {
    static constexpr int highestLevel = 10;

    CItem before;
    ItemGrowth::Strengthened after;

    std::string levelText() const;  // that it reaches, and its limit
    std::string statText() const;   // its main stat there
};
