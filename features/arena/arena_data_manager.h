#pragma once
#include "engine/singleton.h"
#include "protocol/types.h"

class CArenaDataManager : public CSingleton<CArenaDataManager> {
public:
    struct {
        int AtkCount = 0;  // fights left today
    } MemArenaData;
    ServerNet::Protocol::Tcp::DateTime MemEndArenaTime;  // of this week's arena
};
