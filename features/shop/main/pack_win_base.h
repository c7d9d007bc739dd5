#pragma once
#include "ui/window_manager.h"

// A list of reward bundles: those for the crystals bought so far, or those that cost crystals.
class CGUIPackWinBase : public INGUIWin {
public:
    virtual void ScrollUpdate() = 0;  // the server has sent a bundle: shows the list anew, and says so
};
