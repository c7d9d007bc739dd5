#pragma once
#include "engine/log.h"

// Adds all warnings and errors to a list, as long as the returned object exists.
inline Log::Listener collectProblems(std::vector<std::string>& list) {
    return Log::Listener([&list](Log::Level level, const std::string& text) {
        if (level != Log::Level::note) list.push_back(text);
    });
}
