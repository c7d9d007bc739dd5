#include "wire.h"

#include <bit>
#include <cmath>
#include <cstring>
#include <limits>

static_assert(std::endian::native == std::endian::little, "fixed values travel as they lie in memory");

namespace {

// The units of a time, from days to ticks, in ticks
constexpr std::int64_t units[] = {864'000'000'000, 36'000'000'000, 600'000'000, 10'000'000, 10'000, 1};
constexpr std::int32_t extreme = 15;  // not a unit: −1 stands for the first date and 1 for the last

}

void Writer::close(std::size_t start) {
    auto size = out.size() - start;
    if (size > 0x7F) {
        std::string rest;
        for (auto more = size >> 7; more; more >>= 7)
            rest += static_cast<char>((more & 0x7F) | (more > 0x7F ? 0x80 : 0));
        out.insert(start, rest);
        size |= 0x80;
    }
    out[start - 1] = static_cast<char>(size);
}

void Writer::time(DateTime time) {
    std::int64_t value = time.ticks - DateTime::epoch;
    std::int32_t unit = 0;
    if (time.ticks == 0 || time.ticks == DateTime::last) {
        value = time.ticks ? 1 : -1;
        unit = extreme;
    } else {
        while (value % units[unit]) ++unit;
        value /= units[unit];
    }
    if (value)
        header(1, Wire::varint),
            varint(static_cast<std::uint64_t>(value) << 1 ^ static_cast<std::uint64_t>(value >> 63));
    if (unit) header(2, Wire::varint), varint(static_cast<std::uint64_t>(unit));
}

bool Reader::next() {
    if (at == end) return false;
    const auto header = varint32();
    number = header >> 3;
    wire = static_cast<Wire>(header & 7);
    if (!number) throw DecodeError("field number 0");
    return true;
}

void Reader::skip() {
    std::vector<std::uint32_t> groups;  // open ones; no recursion, since a body may open millions
    do {
        switch (wire) {
            case Wire::varint: varint(); break;
            case Wire::fixed64: take(8); break;
            case Wire::bytes: take(varint()); break;
            case Wire::fixed32: take(4); break;
            case Wire::group: groups.push_back(number); break;
            case Wire::endGroup:
                if (groups.empty() || groups.back() != number) throw DecodeError("the end of a group that is not open");
                groups.pop_back();
                break;
            default: throw DecodeError("a value of an unknown form");
        }
    } while (!groups.empty() && (next() || (throw DecodeError("the body ends inside a group"), false)));
}

std::uint64_t Reader::varint() {
    std::uint64_t value = 0;
    for (int shift = 0; at != end; shift += 7) {
        const auto byte = static_cast<std::uint8_t>(*at++);
        if (shift == 63 && byte > 1) throw DecodeError("a number of more than 64 bits");
        value |= static_cast<std::uint64_t>(byte & 0x7F) << shift;
        if (byte < 0x80) return value;
    }
    throw DecodeError("the body ends inside a number");
}

std::uint32_t Reader::varint32() {
    const auto start = at;
    const auto value = varint();
    if (value >> 32 || at - start > 5) throw DecodeError("a number of more than 32 bits");
    return static_cast<std::uint32_t>(value);
}

std::string_view Reader::take(std::uint64_t size) {
    if (size > left()) throw DecodeError("the body ends inside a value");
    const std::string_view taken(at, size);
    at += size;
    return taken;
}

template <class T>
T Reader::fixed() {
    T value;
    std::memcpy(&value, take(sizeof value).data(), sizeof value);
    return value;
}

std::int64_t Reader::int64() {
    if (wire == Wire::varint) return static_cast<std::int64_t>(varint());
    if (wire == Wire::fixed64) return fixed<std::int64_t>();
    if (wire == Wire::fixed32) return fixed<std::int32_t>();
    throw DecodeError("a number was due");
}

std::int32_t Reader::int32(std::int32_t least, std::int32_t most) {
    auto value = int64();
    // A negative number comes in ten bytes or in five.
    if (wire == Wire::varint && value >> 32 == 0) value = static_cast<std::int32_t>(value);
    if (value < least || value > most) throw DecodeError("a number out of range");
    return static_cast<std::int32_t>(value);
}

std::uint32_t Reader::uint32(std::uint32_t most) {
    const auto value = wire == Wire::varint    ? varint32()
                       : wire == Wire::fixed32 ? fixed<std::uint32_t>()
                                               : static_cast<std::uint64_t>(int64());
    if (value > most) throw DecodeError("a number out of range");
    return static_cast<std::uint32_t>(value);
}

float Reader::float32() {
    if (wire == Wire::fixed32) return fixed<float>();
    if (wire != Wire::fixed64) throw DecodeError("a fraction was due");
    const auto wide = fixed<double>();
    if (std::isfinite(wide) && std::abs(wide) > std::numeric_limits<float>::max())
        throw DecodeError("a fraction out of range");
    return static_cast<float>(wide);
}

std::string_view Reader::bytes() {
    if (wire != Wire::bytes) throw DecodeError("a text or a record was due");
    return take(varint());
}

DateTime Reader::time() {
    std::int64_t value = 0;
    std::int32_t unit = 0;
    if (wire == Wire::fixed64) {
        value = fixed<std::int64_t>();
        unit = 5;
    } else {
        for (Reader in(bytes()); in.next();) {
            if (in.number == 1) {
                if (in.wire != Wire::varint) throw DecodeError("a number was due");
                const auto zigzag = in.varint();
                value = static_cast<std::int64_t>(zigzag >> 1 ^ -(zigzag & 1));
            } else if (in.number == 2) {
                unit = in.int32(0, extreme);
            } else {
                in.skip();
            }
        }
    }
    if (unit == extreme && (value == 1 || value == -1)) return DateTime(value == 1 ? DateTime::last : 0);
    std::int64_t ticks = 0;
    if (unit > 5 || __builtin_mul_overflow(value, units[unit], &ticks) ||
        __builtin_add_overflow(ticks, DateTime::epoch, &ticks) || ticks < 0 || ticks > DateTime::last)
        throw DecodeError("no such date");
    return DateTime(ticks);
}
