#pragma once
#include <string>

#include "engine/singleton.h"

// What this build of the game is.
class CBuildSettingManger : public CSingleton<CBuildSettingManger> {
public:
    std::string GetGameVer() const { return "V 0.4.2"; }
};
