#include "engine/log.h"
#include "ui/to_build.h"
#include "ui/window_manager.h"

namespace {
// The chat. The title opens it with 1, out of sight, so that it hears what is said.
class CGUIChatting : public INGUIWin {
    void Open() override { Open(2); }
    void Open(const Value& data) override {
        INGUIWinMgr::GetInst().ClouseWindow(MemClassName);
        if (data.number() == 1)
            notBuiltYet("chat");
        else
            sayNotBuiltYet("chat");
    }
};

const WindowClass<CGUIChatting> known{"CGUIChatting"};
}
