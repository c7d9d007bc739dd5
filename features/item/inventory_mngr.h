#pragma once
#include <set>

#include "engine/singleton.h"

// What the inventory's windows share.
class CInventoryMngr : public CSingleton<CInventoryMngr> {
public:
    std::set<std::int64_t> MemLockList;  // soldiers that the player doesn't want to lose
    void LoadSoldierLock();
    void SetSoldierInven() {}  // the soldiers have changed
};
