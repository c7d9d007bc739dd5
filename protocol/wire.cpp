#include "wire.h"

#include <bit>
#include <cmath>
#include <limits>

namespace ServerNet::Protocol {

static_assert(std::endian::native == std::endian::little,
              "values of fixed size are copied to and from memory as they are");

namespace {
// Lengths of the units in which times are sent, from days down to ticks; in ticks
constexpr std::int64_t ticksPerUnit[] = {864'000'000'000, 36'000'000'000, 600'000'000, 10'000'000, 10'000, 1};
constexpr std::int32_t minMaxUnit = 15;  // not a unit: value −1 means the earliest date, 1 the latest

// Returns the size of the first character in bytes; 0 if it is not valid UTF-8.
std::size_t characterSize(std::string_view text) {
    const auto size = static_cast<std::size_t>(std::countl_one(static_cast<std::uint8_t>(text[0])));
    if (size == 0) return 1;
    if (size == 1 || size > 4 || size > text.size()) return 0;
    char32_t code = text[0] & 0x7F >> size;
    for (const char byte : text.substr(1, size - 1)) {
        if ((byte & 0xC0) != 0x80) return 0;
        code = code << 6 | (byte & 0x3F);
    }
    constexpr char32_t smallest[] = {0, 0, 0x80, 0x800, 0x10000};
    return code < smallest[size] || code > 0x10FFFF || (code >= 0xD800 && code <= 0xDFFF) ? 0 : size;
}

}

void Writer::grow(std::size_t size) {
    const auto used = at - buffer.data();
    buffer.resize(2 * buffer.size() + size + 200);
    at = buffer.data() + used;
    end = buffer.data() + buffer.size();
}

void Writer::closeLongRecord(std::size_t start, std::size_t size) {
    std::size_t extraBytes = 0;
    for (auto rest = size >> 7; rest; rest >>= 7) ++extraBytes;
    reserve(extraBytes);
    std::memmove(&buffer[start + extraBytes], &buffer[start], size);
    put(&buffer[start - 1], size);
    at += extraBytes;
}

void Writer::float32(std::uint32_t field, float value) {
    reserve(20);
    header(field, Wire::fixed32);
    std::memcpy(at, &value, sizeof value);
    at += sizeof value;
}

void Writer::text(std::uint32_t field, std::string_view value) {
    reserve(value.size() + 20);
    header(field, Wire::bytes);
    varint(value.size());
    at = std::copy(value.begin(), value.end(), at);
}

void Writer::time(std::uint32_t field, DateTime time) {
    std::int64_t value = time.ticks - DateTime::epoch;
    std::int32_t unit = 0;
    if (time.ticks == 0 || time.ticks == DateTime::last) {
        value = time.ticks ? 1 : -1;
        unit = minMaxUnit;
    } else {
        while (value % ticksPerUnit[unit]) ++unit;
        value /= ticksPerUnit[unit];
    }
    record(field, [&] {
        if (value) number(1, static_cast<std::uint64_t>(value) << 1 ^ static_cast<std::uint64_t>(value >> 63));
        if (unit) number(2, static_cast<std::uint64_t>(unit));
    });
}

void Reader::fail(const char* why) { throw DecodeError(why); }

void Reader::skip() {
    std::vector<std::uint32_t> groups;  // the open groups; no recursion, since a body may nest millions of them
    do {
        switch (wire) {
            case Wire::varint: varint(); break;
            case Wire::fixed64: take(8); break;
            case Wire::bytes: take(varint()); break;
            case Wire::fixed32: take(4); break;
            case Wire::group: groups.push_back(number); break;
            case Wire::endGroup:
                if (groups.empty() || groups.back() != number) fail("a group ends without a beginning");
                groups.pop_back();
                break;
            default: fail("a field has an unknown wire type");
        }
        if (!groups.empty() && !next()) fail("the body ends inside a group");
    } while (!groups.empty());
}

std::uint64_t Reader::longVarint() {
    std::uint64_t value = 0;
    for (int shift = 0; at != end; shift += 7) {
        const auto byte = static_cast<std::uint8_t>(*at++);
        if (shift == 63 && byte > 1) fail("a number has more than 64 bits");
        value |= static_cast<std::uint64_t>(byte & 0x7F) << shift;
        if (byte < 0x80) return value;
    }
    fail("the body ends inside a number");
}

std::int64_t Reader::fixedNumber() {
    if (wire == Wire::fixed64) return fixed<std::int64_t>();
    if (wire == Wire::fixed32) return fixed<std::int32_t>();
    fail("a field must be a number");
}

float Reader::float32() {
    if (wire == Wire::fixed32) return fixed<float>();
    if (wire != Wire::fixed64) fail("a field must be a floating-point number");
    const auto wide = fixed<double>();
    if (std::isfinite(wide) && std::abs(wide) > std::numeric_limits<float>::max())
        fail("a floating-point number is out of range");
    return static_cast<float>(wide);
}

std::string Reader::text() {
    auto rest = bytes();
    std::string text;
    text.reserve(rest.size());
    while (!rest.empty()) {
        const auto size = characterSize(rest);
        text += size ? rest.substr(0, size) : "\uFFFD";
        rest.remove_prefix(size ? size : 1);
    }
    return text;
}

DateTime Reader::time() {
    std::int64_t value = 0;
    std::int32_t unit = 0;
    if (wire == Wire::fixed64) {
        value = fixed<std::int64_t>();
        unit = 5;
    } else {
        for (Reader in(bytes()); in.next();) {
            if (in.number == 1 && in.wire == Wire::varint) {
                const auto zigzag = in.varint();
                value = static_cast<std::int64_t>(zigzag >> 1 ^ -(zigzag & 1));
            } else if (in.number == 1) {
                fail("the value of a time has the wrong wire type");
            } else if (in.number == 2) {
                unit = in.int32(0, minMaxUnit);
            } else {
                in.skip();
            }
        }
    }
    if (unit == minMaxUnit && (value == 1 || value == -1)) return DateTime(value == 1 ? DateTime::last : 0);
    std::int64_t ticks = 0;
    if (unit > 5 || __builtin_mul_overflow(value, ticksPerUnit[unit], &ticks) ||
        __builtin_add_overflow(ticks, DateTime::epoch, &ticks) || ticks < 0 || ticks > DateTime::last)
        fail("a date is out of range or has an unknown unit");
    return DateTime(ticks);
}

}  // namespace ServerNet::Protocol
