#pragma once
#include <array>

#include "data/item_growth.h"
#include "player/item.h"
#include "ui/cards.h"

// The item to strengthen, then its materials; 0: an empty place.
using StrengthenChoice = std::array<std::int64_t, 1 + ItemGrowth::mostMaterials>;

// "include growth_slot": an item's card with the face of its wearer, and its main stat below.
class NGUIItemUpgradeSlot : public ItemCard {
public:
    using ItemCard::ItemCard;
    void showItem(const CItem* item);  // null: an empty place

    // As a row of a list
    void SetEmptyData();
    void SetStrengthenData(const ItemPtr& item, const StrengthenChoice& choice, OnClick tapped);
    void SetPromotionData(const CItem& item, std::int64_t selected, OnClick tapped);
    void SetBazzoItemData(std::uint32_t itemCode, int level, OnClick tapped);  // an entry of the market

private:
    Ref<Picture> m_EquipCharacterIcon = at("Soldier_Icon");
    Ref<Label> MemInfoText = at("Info_Text");
};

// A long press on it tells all about the item.
void explainOnHold(Object& row, ItemPtr item);

// The text of a label that shows so many of six stars lit.
std::string gradeBar(unsigned lit);
