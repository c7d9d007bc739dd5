#pragma once
#include "player/item.h"
#include "ui/cards.h"

// A place of the bag: with an item, free, or still to be bought.
class CNGUIInvenEquip_Bar : public ItemCard {
public:
    void SetData(ItemPtr data, OnClick tapped, int index);
    ItemPtr MemData;  // null: it has none
};
