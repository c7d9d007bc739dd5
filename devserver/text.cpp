#include "devserver/text.h"

#include <unicode/uchar.h>
#include <unicode/unistr.h>

#include "devserver/rules.h"

namespace Server {
namespace {
icu::UnicodeString lettersOf(std::string_view text) {
    return icu::UnicodeString::fromUTF8({text.data(), static_cast<std::int32_t>(text.size())});
}
}

std::size_t lengthOf(std::string_view text) { return lettersOf(text).length(); }

bool isLegible(std::string_view text) {
    constexpr UChar32 emptyBraille = 0x2800;
    const auto letters = lettersOf(text);
    bool seen = false;
    for (int at = 0; at < letters.length(); at = letters.moveIndex32(at, 1)) {
        const auto letter = letters.char32At(at);
        if (letter == U' ' || letter == U'　') continue;
        if (U_GET_GC_MASK(letter) & (U_GC_C_MASK | U_GC_Z_MASK) || letter == emptyBraille ||
            u_hasBinaryProperty(letter, UCHAR_DEFAULT_IGNORABLE_CODE_POINT))
            return false;
        seen |= !(U_GET_GC_MASK(letter) & U_GC_M_MASK);  // an accent alone is no letter
    }
    return seen;
}

bool hasBannedWord(std::string_view text) {
    return tables().MemBannedWord.first([&](auto& banned) { return text.find(banned.Word) != text.npos; });
}

}
