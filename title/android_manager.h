#pragma once
#include "engine/singleton.h"

// The device's own services.
class CAndroidManager : public CSingleton<CAndroidManager> {
public:
    // Which notices the player wants while the game is closed.
    bool MemKeyPushSetting = true, MemWarKeyPushSetting = true, MemPantherPushSetting = true;
    bool MemFreeCardPushSetting = true, MemGrowthDunPushSetting = true;
};
