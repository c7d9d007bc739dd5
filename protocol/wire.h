#pragma once
#include "codec.h"
#include "types.h"

using ServerNet::Protocol::Tcp::DateTime;

// The Protocol Buffers wire form: a field is a header (its number and the form of its value) and the value.
enum class Wire : std::uint8_t { varint, fixed64, bytes, group, endGroup, fixed32 };

class Writer {
public:
    void varint(std::uint64_t value) {
        for (; value > 0x7F; value >>= 7) out += static_cast<char>(value | 0x80);
        out += static_cast<char>(value);
    }
    void header(std::uint32_t number, Wire wire) { varint(number << 3 | static_cast<std::uint32_t>(wire)); }
    void raw(const void* data, std::size_t size) { out.append(static_cast<const char*>(data), size); }
    void time(DateTime);

    // Bytes whose length stands before them and is known only after: write(), between the two calls.
    std::size_t open() { return out += '\0', out.size(); }
    void close(std::size_t start);

    std::string out;
};

class Reader {
public:
    explicit Reader(std::string_view body) : at(body.data()), end(at + body.size()) {}

    bool next();  // the next field's header; false at the end
    void skip();  // the value of a field that nobody knows

    // The value in the form that the header names
    std::int64_t int64();
    std::int32_t int32(std::int32_t least, std::int32_t most);
    std::uint32_t uint32(std::uint32_t most);
    float float32();
    std::string_view bytes();
    DateTime time();

    std::size_t left() const { return static_cast<std::size_t>(end - at); }

    std::uint32_t number = 0;
    Wire wire = Wire::varint;

private:
    std::uint64_t varint();
    std::uint32_t varint32();
    std::string_view take(std::uint64_t size);
    template <class T>
    T fixed();

    const char* at;
    const char* end;
};
