#pragma once
#include "engine/singleton.h"

// Keys that help developers. A Live build doesn't know them.
class CKeyDownManager : public CSingleton<CKeyDownManager> {
public:
    static void Update();  // every frame
    static void Logout();  // ends the game
};
