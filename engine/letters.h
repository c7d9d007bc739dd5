#pragma once
#include <cstdint>
#include <string>
#include <string_view>

// Converts A to Z to lower case. The names of files and assets ignore case.
inline std::string lower(std::string_view text) {
    std::string small(text);
    for (auto& c : small)
        if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
    return small;
}

// Adds thousands separators: "1,234,567"
inline std::string grouped(std::int64_t number) {
    auto text = std::to_string(number);
    for (auto at = static_cast<std::int64_t>(text.size()) - 3; at > (number < 0); at -= 3) text.insert(at, ",");
    return text;
}
