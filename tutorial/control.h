#pragma once
#include "engine/object.h"

// A control on the screen, as a lesson names it: "window,path". For a control in a list, the number of its row and a
// path within the row follow.
class Control {
public:
    Control() = default;
    Control(const std::vector<std::string>& facts, std::size_t first);
    explicit operator bool() const { return !window.empty(); }

    Object* find() const;
    bool windowShows() const;
    Object* inReach() const;  // the control, or null if a tap wouldn't reach it

private:
    Object* inWindow() const;
    Object* inList(Object& at) const;

    std::string window, path, row, inRow;
    mutable bool missed = false;
};

bool noticeShows();  // a popup or the loading overlay covers the screen
