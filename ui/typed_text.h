#pragma once
#include <algorithm>
#include <string_view>

// Where a text that is typed letter by letter stands after one more. A colour code comes with a single step.
inline std::size_t endOfLetter(std::string_view text, std::size_t at) {
    constexpr std::size_t colourCode = std::string_view("[FF7D42]").size();
    if (at < text.size()) at += text[at] == '[' ? colourCode : 1;
    while (at < text.size() && (text[at] & 0xC0) == 0x80) ++at;
    return std::min(at, text.size());
}
