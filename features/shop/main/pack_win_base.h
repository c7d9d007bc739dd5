#pragma once
#include "ui/window_manager.h"

// A list of bundles of rewards, either for the number of crystals bought so far or in exchange for crystals.
class CGUIPackWinBase : public INGUIWin {
public:
    virtual void ScrollUpdate() = 0;  // called when the server has sent a bundle: redraws the list, thanks the player
};
