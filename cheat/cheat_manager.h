#pragma once
#include "engine/singleton.h"

// A developer's switches.
struct CCheatManager : CSingleton<CCheatManager> {
    bool MemInvincible = false;   // the besiegers' weapons don't break
    bool MemName_NotCode = true;  // off: the names of soldiers and items come with their codes
};
