#include "ui/window_manager.h"

namespace {
// Says that a locked soldier can't be used as material, and offers the inventory, where it can be unlocked.
class CGUICharGrowth_UI_Lock_Popup : public INGUIWin {
    void Init() override {
        at("=button0")->onClick([] {
            windows().ALLCloseWindow();
            windows().OpenWindow("CGUIInventoryWin");
        });
        closeOn(at("=button1"));
    }
};

const WindowClass<CGUICharGrowth_UI_Lock_Popup> known{"CGUICharGrowth_UI_Lock_Popup"};
}
