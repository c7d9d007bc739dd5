#pragma once
#include "ui/drop_box.h"

// Layout "include sort_box": lets the player sort soldiers by rank or by enchant level ("+5"). The choice is stored in
// CInventoryMngr.
class SortBox : public DropBox {
public:
    SortBox(Ref<Object> object) : DropBox(std::move(object), {"▲", "▼"}) {}
    void Init(std::function<void(bool byLevel)> chosen);
    void reset();  // sorts by rank, and closes the box
};
