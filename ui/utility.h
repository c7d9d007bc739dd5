#pragma once
#include <string>

// Not used by the game: a shared buffer for building texts.
struct CUtility {
    static inline std::string StrBuilder;
    static void StringBuilderClear() { StrBuilder.clear(); }
};
