#pragma once
#include "engine/object.h"
#include "engine/singleton.h"

// What a siege has beside the interface that it shares with other battles.
class CGUIWarfareControl : public CSingleton<CGUIWarfareControl> {
public:
    float MemAllyWPSumMaxHP = 0, MemEnmWPSumMaxHP = 0;  // of all engines: the besiegers', and the town's with its gate
    Ref<Object> MemWarWall, MemWarSky;                  // the scenery that a cut-in hides
};
