#pragma once
#include "engine/singleton.h"

// A developer's switches.
struct CCheatManager : CSingleton<CCheatManager> {
    bool MemInvincible = false;  // the besiegers' weapons don't break
};
