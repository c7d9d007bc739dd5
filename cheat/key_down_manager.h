#pragma once
#include "engine/singleton.h"

// Keys that help developers.
class CKeyDownManager : public CSingleton<CKeyDownManager> {
public:
    void Update() {}
};
