#pragma once
#include "ui/window_manager.h"

// Returns a window of this scene if it has been opened before, so that it can be updated; otherwise null. T is its
// class, or an interface that it implements.
template <class T>
T* findBuiltWindow(const std::string& ClassName) {
    const auto* window = windows().find(ClassName);
    return window && window->MemInit ? windows().find<T>(ClassName) : nullptr;
}

// The same, but null if the window is closed. A closed window is updated when it opens.
template <class T>
T* findOpenWindow(const std::string& ClassName) {
    return windows().isOpen(ClassName) ? findBuiltWindow<T>(ClassName) : nullptr;
}
