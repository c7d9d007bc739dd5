#include "literal.h"

#include <algorithm>

namespace {
constexpr std::string_view joiner = "\u2060";  // invisible in a label; keeps "[" from starting a colour code

// Returns whether a "[" before the text would start a colour code. The "]" may be missing, since the caller may add it.
bool insideOfCode(std::string_view text) {
    const auto inside = text.substr(0, std::min(text.substr(0, 7).find(']'), std::size_t(7)));
    return inside == "-" || (inside.size() == 6 && inside.find_first_not_of("0123456789ABCDEFabcdef") == inside.npos);
}

// Returns the length in bytes of the control character at the start of the text, or 0 if there is none.
std::size_t controlAt(std::string_view text) {
    const auto first = static_cast<unsigned char>(text[0]);
    if (first < ' ' || first == 0x7F) return 1;
    if (first == 0xC2 && text.size() > 1 && (text[1] & 0xE0) == 0x80) return 2;
    return text.starts_with("\u2028") || text.starts_with("\u2029") ? 3 : 0;
}
}

std::string literal(std::string_view text) {
    std::string shown;
    for (std::size_t at = 0; at < text.size();) {
        if ((at == 0 || text[at - 1] == '[') && insideOfCode(text.substr(at))) shown += joiner;
        const auto control = controlAt(text.substr(at));
        shown += control ? ' ' : text[at];
        at += std::max<std::size_t>(control, 1);
    }
    return shown;
}
