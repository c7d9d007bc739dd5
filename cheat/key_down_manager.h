#pragma once
#include "engine/log.h"
#include "engine/singleton.h"

// Keys that help developers.
class CKeyDownManager : public CSingleton<CKeyDownManager> {
public:
    void Update() { notBuiltYet("the developers' keys"); }
};
