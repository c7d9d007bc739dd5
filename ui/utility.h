#pragma once
#include <string>

// A text that screens put together piece by piece. They all share it, so each clears it first and uses it at once.
struct CUtility {
    static inline std::string StrBuilder;
    static void StringBuilderClear() { StrBuilder.clear(); }
};
