#pragma once
#include <algorithm>
#include <string_view>

// For texts that appear letter by letter: returns the position after one more letter. A colour code counts as one
// letter.
inline std::size_t endOfLetter(std::string_view text, std::size_t at) {
    constexpr std::size_t colourCode = std::string_view("[FF7D42]").size();
    if (at < text.size()) at += text[at] == '[' ? colourCode : 1;
    while (at < text.size() && (text[at] & 0xC0) == 0x80) ++at;
    return std::min(at, text.size());
}
