#pragma once
#include "engine/log.h"
#include "engine/object.h"
#include "player/item.h"

// Tells of an item, worn or in the bag.
class CEquipPopupObj {
public:
    void Init(Object&, int) { notBuiltYet("the popups of items"); }
    void Open(ItemPtr) { notBuiltYet("the popups of items"); }
    void Close() { notBuiltYet("the popups of items"); }
};
