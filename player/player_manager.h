#pragma once
#include "engine/singleton.h"

struct CPlayerData {
    int Level = 1, VipLevel = 0;
    std::int64_t Tutorial = 0;
};

// The player's own state.
class CPlayerManager : public CSingleton<CPlayerManager> {
public:
    CPlayerData MemPlayerData;
    bool SkillBookEquipEffectStart = false;
};

// Which features the server has switched on.
class CContentOpenManager : public CSingleton<CContentOpenManager> {
public:
    bool CheckContentOpen(int /*content*/) const { return true; }
};
