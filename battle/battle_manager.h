#pragma once
#include <map>
#include <string>

#include "engine/clock.h"
#include "engine/singleton.h"
#include "engine/widgets.h"

class CBattleManager : public CSingleton<CBattleManager> {
public:
    bool MemIntroBattle = false;  // the scripted siege of the first minutes
    Ref<Object> MemMapObj;
    Colour MemAmbientLight;
    float MemTimeScale = 1;
};

class CCharMngr : public CSingleton<CCharMngr> {
public:
    std::map<std::string, Object*> MemChrAsset;  // templates by the name of their bundle
};
