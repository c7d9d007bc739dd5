#include "engine/literal.h"
#include "features/social/chat_line.h"
#include "ui/window.h"

namespace {
// Shows the name of a line's writer. Opened with the CChatData.
class CChatNamePopup : public INGUIWin {
    Ref<Label> MemTitle = at("PopupBg/Title/Title_text");

    void Init() override { closeOn(at("PopupBg/OkBtn")); }
    void Open() override { MemTitle->text(literal(MemParamData.get(CChatData{}).MemName)); }
};
const WindowClass<CChatNamePopup> known{"CChatNamePopup"};
}
