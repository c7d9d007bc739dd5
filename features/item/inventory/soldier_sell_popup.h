#pragma once
#include "engine/log.h"
#include "ui/window.h"

// Sells several soldiers or items at once.
class CInvenSoldierSell_Popup : public INGUIWin {
public:
    void ReUpdate() { notBuiltYet("the sell popup"); }
};
