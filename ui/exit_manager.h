#pragma once
#include "engine/singleton.h"

// The back key: closes what was opened last; with nothing open, leads out of the scene.
class CExitManager : public CSingleton<CExitManager> {
public:
    void UpDate();
    bool CheckTutorial() const;  // no tutorial runs
    void OpenExitPopup();        // asks whether to quit

    // While something runs that must not be interrupted, the key does nothing.
    void SetCloseFlag(bool state) { MemNotClose = state; }
    bool GetCloseFlag() const { return MemNotClose; }
    void SetSmallLoadingOpenState(bool state) { MemSmallLoading = state; }

private:
    void closeNewest();
    void closeTopmost();
    void closeInTown();
    void pause();
    void leaveTown();

    bool MemNotClose = false, MemSmallLoading = false;
};
