#pragma once
#include "ui/window_manager.h"

// A list of reward bundles: those for the crystals bought so far, or those that cost crystals.
class CGUIPackWinBase : public INGUIWin {
public:
    // The window of this name; null unless it is open.
    static CGUIPackWinBase* opened(const std::string& ClassName) {
        auto* window = INGUIWinMgr::GetInst().find<CGUIPackWinBase>(ClassName);
        return window && window->MemOpen ? window : nullptr;
    }

    virtual void ScrollUpdate() = 0;  // the server has sent a bundle: shows the list anew, and says so
};
