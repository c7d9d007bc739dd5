#pragma once
#include "engine/object.h"

// A control on the screen, as a lesson names it: "window,path"; the window "-" is the whole screen. For a control in a
// list, the number of its row and a path within the row follow.
class Control {
public:
    Control() = default;
    Control(const std::vector<std::string>& facts, std::size_t first);
    explicit operator bool() const { return !window.empty(); }

    Object* find() const;
    bool isWindowVisible() const;
    Object* findTappable() const;  // the control, or null if a tap wouldn't reach it

private:
    Object* findInWindow() const;
    Object* findInList(Object& object) const;

    std::string window, path, row, pathInRow;
    mutable bool errorLogged = false;
};

bool isScreenCovered();  // a popup or the loading overlay covers the screen
