#include "data/bytes.h"

std::string_view ByteReader::text() {
    std::uint32_t size = 0;
    for (int shift = 0;; shift += 7) {
        if (at_ == end_) {
            fail("the data ends too early");
            return std::string_view();
        }
        const auto byte = static_cast<unsigned char>(*at_++);
        if (shift > 28 || (shift == 28 && byte > 15)) {
            fail("a text has an invalid length");
            return std::string_view();
        }
        size |= static_cast<std::uint32_t>(byte & 127) << shift;
        if (byte < 128) break;
    }
    if (size > left()) {
        fail("the data ends inside a text");
        return std::string_view();
    }
    const std::string_view text(at_, size);
    if (!isUtf8(text)) {
        fail("a text isn't valid UTF-8");
        return std::string_view();
    }
    at_ += size;
    return text;
}

bool isUtf8(std::string_view text) {
    auto at = reinterpret_cast<const unsigned char*>(text.data());
    const auto end = at + text.size();
    while (at != end) {
        for (std::uint64_t eight; end - at >= 8; at += 8) {
            std::memcpy(&eight, at, 8);
            if (eight & 0x8080808080808080u) break;
        }
        if (at == end) return true;
        if (*at < 0x80) {
            ++at;
            continue;
        }
        const int trailing = *at >= 0xF0 ? 3 : *at >= 0xE0 ? 2 : 1;
        if (*at < 0xC2 || *at > 0xF4 || end - at <= trailing) return false;
        // The range of the second byte excludes overlong forms, surrogates and code points above U+10FFFF.
        const unsigned low = *at == 0xE0 ? 0xA0 : *at == 0xF0 ? 0x90 : 0x80;
        const unsigned high = *at == 0xED ? 0x9F : *at == 0xF4 ? 0x8F : 0xBF;
        if (at[1] < low || at[1] > high) return false;
        for (int i = 2; i <= trailing; ++i)
            if ((at[i] & 0xC0) != 0x80) return false;
        at += trailing + 1;
    }
    return true;
}
