#pragma once
#include "codec.h"
#include "types.h"

#include <cstring>

namespace ServerNet::Protocol {

using Tcp::DateTime;

// The Protocol Buffers wire format: a field is a header (field number and wire type) and a value.
enum class Wire : std::uint8_t { varint, fixed64, bytes, group, endGroup, fixed32 };

class Writer {
public:
    void number(std::uint32_t field, std::uint64_t value) {
        reserve(20);
        at = put(put(at, field << 3), value);
    }
    void float32(std::uint32_t field, float value);
    void text(std::uint32_t field, std::string_view value);
    void time(std::uint32_t field, DateTime value);

    // Writes a nested record. Its length precedes it but is known only afterwards; one byte is reserved for it, which
    // is usually enough.
    template <class Fields>
    void record(std::uint32_t field, Fields&& write) {
        reserve(20);
        header(field, Wire::bytes);
        const auto start = ++at - buffer.data();
        write();
        closeRecord(static_cast<std::size_t>(start));
    }

    std::string take() {
        buffer.resize(static_cast<std::size_t>(at - buffer.data()));
        return std::move(buffer);
    }

private:
    void header(std::uint32_t field, Wire wire) { varint(field << 3 | static_cast<std::uint32_t>(wire)); }
    void varint(std::uint64_t value) { at = put(at, value); }
    static char* put(char* to, std::uint64_t value) {
        for (; value > 0x7F; value >>= 7) *to++ = static_cast<char>(value | 0x80);
        *to++ = static_cast<char>(value);
        return to;
    }
    void reserve(std::size_t size) {
        if (static_cast<std::size_t>(end - at) < size) grow(size);
    }
    void grow(std::size_t size);
    void closeRecord(std::size_t start) {
        const auto size = static_cast<std::size_t>(at - buffer.data()) - start;
        if (size > 0x7F) return closeLongRecord(start, size);
        buffer[start - 1] = static_cast<char>(size);
    }
    void closeLongRecord(std::size_t start, std::size_t size);

    std::string buffer;
    char* at = buffer.data();  // end of what is written
    char* end = at;
};

// The functions that run for every field are force-inlined: with so many records the compiler would stop inlining them,
// and reading would take twice as long.
class Reader {
public:
    explicit Reader(std::string_view body) : at(body.data()), end(at + body.size()) {}

    // Reads the header of the next field. Returns false at the end.
    [[gnu::always_inline]] bool next() {
        if (at == end) return false;
        const auto header = varint32();
        number = header >> 3;
        wire = static_cast<Wire>(header & 7);
        if (!number) fail("a field has the number 0");
        return true;
    }
    void skip();  // skips the value of an unknown field

    // These return the field's value, whichever wire type it has.
    [[gnu::always_inline]] std::int64_t int64() {
        return wire == Wire::varint ? static_cast<std::int64_t>(varint()) : fixedNumber();
    }
    [[gnu::always_inline]] std::int32_t int32(std::int32_t min, std::int32_t max) {
        const auto value = wire == Wire::varint ? static_cast<std::int32_t>(varint32(true)) : fixedNumber();
        if (value < min || value > max) fail("a number is out of range");
        return static_cast<std::int32_t>(value);
    }
    [[gnu::always_inline]] std::uint32_t uint32(std::uint32_t max) {
        const auto value = wire == Wire::varint ? varint32() : fixedNumber();
        if (value < 0 || value > max) fail("a number is out of range");
        return static_cast<std::uint32_t>(value);
    }
    float float32();
    std::string_view bytes() {
        if (wire != Wire::bytes) fail("a field must be a text or a record");
        return take(varint());
    }
    std::string text();  // each byte that isn't valid UTF-8 becomes U+FFFD
    DateTime time();

    std::size_t left() const { return static_cast<std::size_t>(end - at); }

    std::uint32_t number = 0;
    Wire wire = Wire::varint;

private:
    [[gnu::always_inline]] std::uint64_t varint() {
        if (at != end && !(*at & 0x80)) return static_cast<std::uint8_t>(*at++);
        return longVarint();
    }
    // Negative numbers take ten bytes, since they are written with 64 bits.
    [[gnu::always_inline]] std::uint32_t varint32(bool allowNegative = false) {
        const auto start = at;
        const auto value = varint();
        const auto highBits = value >> 32;
        if (highBits ? !allowNegative || highBits != 0xFFFF'FFFF : at - start > 5)
            fail("a number has more than 32 bits");
        return static_cast<std::uint32_t>(value);
    }
    std::uint64_t longVarint();
    std::int64_t fixedNumber();
    std::string_view take(std::uint64_t size) {
        if (size > left()) fail("the body ends inside a value");
        const std::string_view taken(at, size);
        at += size;
        return taken;
    }
    template <class T>
    T fixed() {
        T value;
        std::memcpy(&value, take(sizeof value).data(), sizeof value);
        return value;
    }
    [[noreturn, gnu::cold]] static void fail(const char* why);

    const char* at;
    const char* end;
};

}  // namespace ServerNet::Protocol
