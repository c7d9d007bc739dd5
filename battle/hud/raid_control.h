#pragma once
#include "engine/object.h"
#include "engine/singleton.h"

// The HUD of a raid.
class CGUIRaidControl : public CSingleton<CGUIRaidControl> {
public:
    Ref<Object> MemMapObj;  // "RaidObj", which a cut-in hides
};
