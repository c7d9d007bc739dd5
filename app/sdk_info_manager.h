#pragma once
#include <string>

#include "engine/singleton.h"

// Data about the device, sent with the login.
class CSDKInfoManager : public CSingleton<CSDKInfoManager> {
public:
    std::string MemModelName;
};
