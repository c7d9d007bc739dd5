#pragma once
#include "engine/singleton.h"

// Keys for developers. A Live build ignores them.
class CKeyDownManager : public CSingleton<CKeyDownManager> {
public:
    static void Update();  // every frame

    // Not called by the game:
    static void Logout();  // ends the game
};
