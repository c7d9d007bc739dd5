#include "devserver/text.h"

#include <unicode/uchar.h>
#include <unicode/unistr.h>

#include "data/text_marks.h"
#include "devserver/rules.h"
#include "devserver/world.h"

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
        seen |= !(U_GET_GC_MASK(letter) & U_GC_M_MASK);  // an accent alone doesn't count
    }
    return seen;
}

bool hasBannedWord(std::string_view text) {
    return tables().MemBannedWord.first([&](auto& banned) { return text.find(banned.Word) != text.npos; });
}

bool holds(std::string_view text, std::string_view part) {
    return lettersOf(text).foldCase().indexOf(lettersOf(part).foldCase()) >= 0;
}

const std::string& checkedWords(const std::optional<std::string>& text, std::size_t longest, ERR_CODE tooLong,
                                ERR_CODE unfit) {
    require(text.has_value(), unfit);
    require(lengthOf(*text) <= longest, tooLong);
    const bool damaged = lettersOf(*text).indexOf(u'\uFFFD') >= 0;       // stands for bytes that aren't UTF-8
    const auto plain = filled(*text, {{"\uFE0F", ""}, {"\u200D", ""}});  // invisible parts of emoji
    require(!damaged && isLegible(plain) && !hasBannedWord(plain), unfit);
    return *text;
}

}
