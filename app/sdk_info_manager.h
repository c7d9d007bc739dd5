#pragma once
#include <string>

#include "engine/singleton.h"

// What the login says of the device.
class CSDKInfoManager : public CSingleton<CSDKInfoManager> {
public:
    std::string MemModelName;
};
