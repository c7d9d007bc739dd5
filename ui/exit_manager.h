#pragma once
#include "engine/singleton.h"

// Handles the back key, which closes the newest window. If none is open, it leads from the town to the lobby, pauses a
// battle, or asks whether to quit the game.
class CExitManager : public CSingleton<CExitManager> {
public:
    void UpDate();               // called every frame
    bool CheckTutorial() const;  // whether no tutorial is running
    void OpenExitPopup();        // asks whether to quit

    // While the flag is set, the back key does nothing, so that whatever is running isn't interrupted.
    void SetCloseFlag(bool state) { MemNotClose = state; }
    bool GetCloseFlag() const { return MemNotClose; }
    // The back key also does nothing while the loading sign is shown.
    void SetSmallLoadingOpenState(bool state) { MemSmallLoading = state; }

private:
    void closeNewest();
    void closeTopmost();
    void closeInTown();
    void pause();
    void leaveTown();

    bool MemNotClose = false, MemSmallLoading = false;
};
