#pragma once
#include "data/help_tables.h"
#include "engine/log.h"
#include "engine/singleton.h"

// Jumps from anywhere to the screen that helps.
class CGUINaviPopupMgr : public CSingleton<CGUINaviPopupMgr> {
public:
    bool NaviState(Common::eNaviPosType /*to*/, std::uint32_t /*dungeon*/) {
        notBuiltYet("jumping to other screens");
        return false;
    }
};
