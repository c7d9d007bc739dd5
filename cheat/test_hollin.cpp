#include "ui/window_manager.h"

namespace {
// A window that only closes, to try what windows can do.
class CGUITestHollin : public INGUIWin {
    void Init() override { closeOn(at("Body/Button_home")); }
};
const WindowClass<CGUITestHollin> known{"CGUITestHollin"};
}
