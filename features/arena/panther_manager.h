#pragma once
#include "engine/singleton.h"

class PantherManager : public CSingleton<PantherManager> {
public:
    bool m_CanSendRefresh = true;  // no request is under way
};
