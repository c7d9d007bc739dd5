#include "features/lobby/lobby_button.h"

#include "ui/window_manager.h"

OnClick unlessWaiting(std::function<void()> act) {
    return [act = std::move(act)] {
        if (windows().waiting()) return Click::Ignored;
        act();
        return Click::Done;
    };
}

void WindowLink::open() const { windows().OpenWindow(window, data); }
