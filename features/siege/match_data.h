#pragma once
#include "engine/singleton.h"

class CMatchData : public CSingleton<CMatchData> {
public:
    bool MemCheckWeek = false;
};
