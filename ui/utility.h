#pragma once
#include <string>

// A shared buffer for building texts. Nothing uses it.
struct CUtility {
    static inline std::string StrBuilder;
    static void StringBuilderClear() { StrBuilder.clear(); }
};
