#include "devserver/text.h"

#include <unicode/uchar.h>
#include <unicode/unistr.h>

#include "data/text_marks.h"
#include "devserver/rules.h"
#include "devserver/world.h"

namespace Server {
namespace {
icu::UnicodeString toUnicode(std::string_view text) {
    return icu::UnicodeString::fromUTF8({text.data(), static_cast<std::int32_t>(text.size())});
}
}

std::size_t lengthOf(std::string_view text) { return toUnicode(text).length(); }

bool isLegible(std::string_view text) {
    constexpr UChar32 emptyBraille = 0x2800;
    const auto letters = toUnicode(text);
    bool visible = false;
    for (int at = 0; at < letters.length(); at = letters.moveIndex32(at, 1)) {
        const auto letter = letters.char32At(at);
        if (letter == U' ' || letter == U'　') continue;
        if (U_GET_GC_MASK(letter) & (U_GC_C_MASK | U_GC_Z_MASK) || letter == emptyBraille ||
            u_hasBinaryProperty(letter, UCHAR_DEFAULT_IGNORABLE_CODE_POINT))
            return false;
        visible |= !(U_GET_GC_MASK(letter) & U_GC_M_MASK);  // an accent alone doesn't count
    }
    return visible;
}

bool hasBannedWord(std::string_view text) {
    return tables().MemBannedWord.first([&](auto& banned) { return text.find(banned.Word) != text.npos; });
}

bool containsIgnoringCase(std::string_view text, std::string_view part) {
    return toUnicode(text).foldCase().indexOf(toUnicode(part).foldCase()) >= 0;
}

const std::string& checkedText(const std::optional<std::string>& text, std::size_t maxLength, ERR_CODE tooLong,
                               ERR_CODE invalid) {
    require(text.has_value(), invalid);
    require(lengthOf(*text) <= maxLength, tooLong);
    const bool damaged = toUnicode(*text).indexOf(u'\uFFFD') >= 0;       // stands for bytes that aren't UTF-8
    const auto plain = filled(*text, {{"\uFE0F", ""}, {"\u200D", ""}});  // invisible parts of emoji
    require(!damaged && isLegible(plain) && !hasBannedWord(plain), invalid);
    return *text;
}

}
