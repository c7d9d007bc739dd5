#pragma once
#include "player/soldier_data_base.h"
#include "ui/window.h"

// The selected soldier with its figure and what it is worth, and all that can be done with it. The list of soldiers and
// the equipment panel open with it. Opened with "Friend", it shows the soldiers of another player.
class CGUIInventoryWin : public INGUIWin {
public:
    void SettingInfo();
    void TitleUpdate();
    void DeleteChr(std::int64_t next);  // the figure goes, before another soldier is selected
    bool MoveModelPos(bool open);       // to its other place; false: it is still on its way

    // The player has bought places.
    void InvenUpgrade();
    void SoldierInvenUpgrade();
};
