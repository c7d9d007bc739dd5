#pragma once
#include <string>

// One text that screens put together piece by piece. Whoever clears it finishes with it before the next one begins.
struct CUtility {
    static inline std::string StrBuilder;
    static void StringBuilderClear() { StrBuilder.clear(); }
};
