#include "engine/literal.h"
#include "features/social/chat_line.h"
#include "ui/window.h"

namespace {
// Names the writer of the line that it is opened with.
class CChatNamePopup : public INGUIWin {
    Ref<Label> MemTitle = at("PopupBg/Title/Title_text");

    void Init() override { closeOn(at("PopupBg/OkBtn")); }
    void Open() override { MemTitle->text(literal(MemParamData.get(CChatData{}).MemName)); }
};
const WindowClass<CChatNamePopup> known{"CChatNamePopup"};
}
