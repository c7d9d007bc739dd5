#pragma once
#include "engine/singleton.h"

// Opens the inventory on one of its sides.
class CGUIItemInvenMgr : public CSingleton<CGUIItemInvenMgr> {
public:
    std::uint8_t OpenState = 0;  // 0 soldiers, 1 items, 2 skill books
    void InvenOpen(std::uint8_t type);
};
