#pragma once
#include "engine/singleton.h"

// Opens the inventory. Which part of it was asked for is only recorded: the window always shows soldiers and bag.
class CGUIItemInvenMgr : public CSingleton<CGUIItemInvenMgr> {
public:
    std::uint8_t OpenState = 0;  // the part asked for last: 0 soldiers, 1 items, 2 skill books
    void InvenOpen(std::uint8_t type);
};
