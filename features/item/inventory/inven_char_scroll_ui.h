#pragma once
#include "ui/window.h"

// The inventory's list of soldiers.
class CGUIInvenCharScrollUI : public INGUIWin {
public:
    void UpdateScroll();  // draws it anew, where it stands
};
