#pragma once
#include "engine/singleton.h"

class CMailManager : public CSingleton<CMailManager> {
public:
    void Update() {}
};
