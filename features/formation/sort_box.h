#pragma once
#include "ui/drop_box.h"

// "include sort_box": lets the player list soldiers by rank or by training ("+5"). The inventory keeps the choice.
class SortBox : public DropBox {
public:
    SortBox(Ref<Object> object) : DropBox(std::move(object), {"▲", "▼"}) {}
    void Init(std::function<void(bool byLevel)> chosen);
    void reset();  // by rank, and shut
};
