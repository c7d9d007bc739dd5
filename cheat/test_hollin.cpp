#include "ui/window_manager.h"

namespace {
// A window for experiments, which can only be closed.
class CGUITestHollin : public INGUIWin {
    void Init() override { closeOn(at("Body/Button_home")); }
};
const WindowClass<CGUITestHollin> known{"CGUITestHollin"};
}
