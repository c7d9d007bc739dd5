#pragma once
#include "engine/log.h"
#include "ui/window.h"

// What the selected soldier wears, and the bag.
class CGUIInvenEquipUI : public INGUIWin {
public:
    void EquipItemUpdate() { notBuiltYet("the equipment panel"); }
    void EquipScrollUpdate() { notBuiltYet("the equipment panel"); }
    void SetActiveEquipCover(int, bool) { notBuiltYet("the equipment panel"); }
    void EndMoveModel() { notBuiltYet("the equipment panel"); }
};
