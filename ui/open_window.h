#pragma once
#include "ui/window_manager.h"

// A window of this scene that has been opened before, so that it can be drawn again; else null.
template <class T>
T* builtWindow(const std::string& ClassName) {
    auto* window = windows().find<T>(ClassName);
    return window && window->MemInit ? window : nullptr;
}

// The same if it is open. A closed one fills itself when it opens.
template <class T>
T* openWindow(const std::string& ClassName) {
    auto* window = builtWindow<T>(ClassName);
    return window && window->MemOpen ? window : nullptr;
}
