#pragma once
#include "engine/singleton.h"

// A developer's switches.
struct CCheatManager : CSingleton<CCheatManager> {
    bool MemName_NotCode = true;  // off: the names of soldiers and items come with their codes
};
