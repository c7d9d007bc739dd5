#pragma once
#include "engine/log.h"
#include "engine/singleton.h"

// The device's own services.
class CAndroidManager : public CSingleton<CAndroidManager> {
public:
    void Init();  // tells the login which device this is, and where

    // Which notices the player wants while the game is closed.
    bool MemKeyPushSetting = true, MemWarKeyPushSetting = true, MemPantherPushSetting = true;
    bool MemFreeCardPushSetting = true, MemGrowthDunPushSetting = true;
    void SetAlram() { notBuiltYet("reminders while the player is away"); }
    void CancelAlram() { notBuiltYet("reminders while the player is away"); }
};
