#pragma once
#include "engine/object.h"

// A control of the real screen, as a lesson names it: "window,path", then a row where it stands in a list, and a path
// within that.
class Control {
public:
    Control() = default;
    Control(const std::vector<std::string>& facts, std::size_t first);
    explicit operator bool() const { return !window.empty(); }

    Object* find() const;
    bool windowShows() const;
    Object* inReach() const;  // the control, if a tap gets through to it

private:
    Object* inWindow() const;
    Object* inList(Object& at) const;

    std::string window, path, row, inRow;
    mutable bool missed = false;
};

bool noticeShows();  // a message, or the wait for an answer, lies over the screen
