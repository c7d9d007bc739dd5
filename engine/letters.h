#pragma once
#include <string>
#include <string_view>

// With a to z for A to Z: names of files and assets are the same in any case.
inline std::string lower(std::string_view text) {
    std::string small(text);
    for (auto& c : small)
        if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
    return small;
}
