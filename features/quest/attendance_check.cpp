#include "engine/log.h"
#include "features/lobby/event_stack.h"
#include "player/player_manager.h"
#include "ui/window.h"

namespace {
// Tells the player which day of their attendance it is.
class CGUIAttendanceCheck : public INGUIWin {
    Ref<Label> MemDay = at("Body/Today/Day_Text");
    bool showing = false;

    void Init() override { closeOn(at("Body/Btn_X")); }

    void Open() override {
        notBuiltYet("the calendar of attendance and its rewards");
        MemDay->text(CPlayerManager::GetInst().Attendance);
        showing = true;
    }

    void Close() override {
        showing = false;
        CPlayerManager::GetInst().MemAttendceEffect = false;
        INGUIEventStack::GetInst().ProgressEndEventStack(Common::eEventStack::Attendance);
    }

    void Destroy() override {
        if (showing) Close();
    }
};

const WindowClass<CGUIAttendanceCheck> known{"CGUIAttendanceCheck"};
}
