#pragma once
#include <array>

#include "data/item_growth.h"
#include "player/item.h"
#include "ui/cards.h"

// Keys of the item to strengthen and of its materials; 0: an empty place.
using StrengthenChoice = std::array<std::int64_t, 1 + ItemGrowth::maxMaterials>;

// Layout "include growth_slot": an item card with the face of its wearer, and the main stat below.
class NGUIItemUpgradeSlot : public ItemCard {
public:
    using ItemCard::ItemCard;
    void showItem(const CItem* item);  // null: an empty place

    // For use as a row of a list
    void SetEmptyData();
    void SetStrengthenData(const ItemPtr& item, const StrengthenChoice& choice, OnClick tapped);
    void SetPromotionData(const CItem& item, std::int64_t selected, OnClick tapped);
    void SetBazzoItemData(std::uint32_t itemCode, int level, OnClick tapped);  // an offer of the outside item market

private:
    Ref<Picture> m_EquipCharacterIcon = at("Soldier_Icon");
    Ref<Label> MemInfoText = at("Info_Text");
};

// Makes a long press on the row show the item's details.
void showDetailsOnHold(Object& row, ItemPtr item);

// The text for a label with six stars, of which `lit` are bright.
std::string gradeBar(unsigned lit);
