#pragma once
#include "engine/singleton.h"

// Chooses a formation for the player.
class CAutoFomationMgr : public CSingleton<CAutoFomationMgr> {
public:
    bool MemSampleFriendUse = false;  // the friend that the game lends was there today
};
