#pragma once
#include <string>

// A shared buffer in which screens build texts. Clear it first, and use the text at once.
struct CUtility {
    static inline std::string StrBuilder;
    static void StringBuilderClear() { StrBuilder.clear(); }
};
