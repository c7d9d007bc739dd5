#pragma once
#include <set>

#include "engine/log.h"
#include "engine/singleton.h"

// What the inventory's windows share.
class CInventoryMngr : public CSingleton<CInventoryMngr> {
public:
    std::set<std::int64_t> MemLockList;  // soldiers that the player doesn't want to lose
    void LoadSoldierLock();
    void SetSoldierInven() { notBuiltYet("the inventory's list of soldiers"); }  // the soldiers have changed
};
