#pragma once
#include "engine/log.h"
#include "engine/singleton.h"

// The player's soldiers and their formations.
class CSoldierDataManager : public CSingleton<CSoldierDataManager> {
public:
    void FirstSettingDungeonFormation() { notBuiltYet("the first formation"); }
};
