#pragma once
#include "player/item.h"
#include "ui/cards.h"

// A place in the bag: it holds an item, is free, or can be bought.
class CNGUIInvenEquip_Bar : public ItemCard {
public:
    void SetData(ItemPtr data, OnClick tapped, int index);
    ItemPtr MemData;  // null: no item
};
