#include "ui/window.h"

#include "ui/window_manager.h"

void INGUIWin::closeOn(Ref<Object> button) {
    button->onClick([this] { windows().ClouseWindow(MemClassName); });
}
