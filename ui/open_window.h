#pragma once
#include "ui/window_manager.h"

// A window of this scene that has been opened before, so that it can be drawn again; else null. T is its class, or
// what it offers to others.
template <class T>
T* builtWindow(const std::string& ClassName) {
    const auto* window = windows().find(ClassName);
    return window && window->MemInit ? windows().find<T>(ClassName) : nullptr;
}

// The same if it is open. A closed one fills itself when it opens.
template <class T>
T* openWindow(const std::string& ClassName) {
    return windows().isOpen(ClassName) ? builtWindow<T>(ClassName) : nullptr;
}
