#pragma once
#include <set>

#include "engine/log.h"
#include "engine/singleton.h"

namespace Common {
enum class INVEN_SORT { eRANK, eLEVEL };
}

// What the inventory's windows share.
class CInventoryMngr : public CSingleton<CInventoryMngr> {
public:
    std::set<std::int64_t> MemLockList;                          // soldiers that the player doesn't want to lose
    Common::INVEN_SORT MemSortType = Common::INVEN_SORT::eRANK;  // of lists of soldiers
    void LoadSoldierLock();
    void SetSoldierInven() { notBuiltYet("the inventory's list of soldiers"); }  // the soldiers have changed
};
