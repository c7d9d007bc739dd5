#pragma once
#include "engine/singleton.h"

// The back key: closes what was opened last, or asks whether to quit.
class CExitManager : public CSingleton<CExitManager> {
public:
    void UpDate();
    bool CheckTutorial() const;  // no tutorial runs
    void OpenExitPopup();
    void SetCloseFlag(bool state) { MemNotClose = state; }
    bool GetCloseFlag() const { return MemNotClose; }
    void SetSmallLoadingOpenState(bool state) { MemSmallLoading = state; }

private:
    bool MemNotClose = false, MemSmallLoading = false;
};
