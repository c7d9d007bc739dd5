#pragma once
#include "engine/object.h"
#include "engine/singleton.h"

// Values and scenery of a siege. Its HUD is the one that all battles share.
class CGUIWarfareControl : public CSingleton<CGUIWarfareControl> {
public:
    // Total hit points of the besiegers' weapons, and of the town's weapons and gate. At present, nothing reads them.
    float MemAllyWPSumMaxHP = 0, MemEnmWPSumMaxHP = 0;
    Ref<Object> MemWarWall, MemWarSky;  // scenery that is hidden during close-ups
};
