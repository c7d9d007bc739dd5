#pragma once
#include "engine/object.h"
#include "engine/singleton.h"

// The HUD of a siege.
class CGUIWarfareControl : public CSingleton<CGUIWarfareControl> {
public:
    float MemAllyWPSumMaxHP = 0, MemEnmWPSumMaxHP = 0;  // of all weapons: the besiegers', and the town's with its gate
    Ref<Object> MemWarWall, MemWarSky;                  // the scenery that a cut-in hides
};
