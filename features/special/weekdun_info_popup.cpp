#include "features/special/weekly_pieces.h"
#include "ui/window_manager.h"

namespace {
// Shows the details of the selected weekly dungeon.
class CWeekdun_Ready_UI_Infopopup : public INGUIWin {
    WeeklyDetails MemDetails = at("PopupBg");

    void Init() override {
        closeOn(at("PopupBg/Btn_X"));
        MemDetails.Init([this] { windows().ClouseWindow(MemClassName); });
        at("PopupBg/Btn_Schedule")->onClick(opens("CUIWeekDunReadyUI_Popup"));
    }
    void Open() override { MemDetails.fill(); }
    void Update() override { MemDetails.draw(); }
};
const WindowClass<CWeekdun_Ready_UI_Infopopup> known{"CWeekdun_Ready_UI_Infopopup"};
}
