#pragma once
#include <bit>
#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "types.h"

// Not used by the game: an older message format.

// Functions for byte strings that start with their length in 16 bits. Composing a string that is too long throws
// std::length_error; reading past the end throws std::out_of_range. The arguments then stay as they are.
namespace NetBase {
using Bytes = std::vector<std::uint8_t>;
using View = std::span<const std::uint8_t>;

// These read the string at `offset`. If `offset` is a reference, it then points behind the string.
Bytes cpybytearray(View bytes, std::uint16_t& offset);
inline Bytes CpyByteArray(View bytes, std::uint16_t offset) { return cpybytearray(bytes, offset); }
std::string Parser(View bytes, std::uint16_t& offset);  // returns hexadecimal digits: "41-0B"
std::u16string ParserFromUnicode(View bytes, std::uint16_t& offset);

// These compose strings.
Bytes SumByteArray(View arr1, View arr2);
Bytes ByteConvert(View bytes);
Bytes ByteConvert(const std::vector<char16_t>& characters);  // two bytes per character; the length counts characters
Bytes ByteConvert(std::u16string_view text);                 // only the low byte of each character
}

// A message consists of its length, four zero bytes, the packet's id, and values.
// `message + value` appends a value, and `message - T()` reads the next value, which has the type T:
//   message + PACKET::X + std::int32_t(7);    const auto seven = message - std::int32_t();
// Throws the same exceptions as the functions in NetBase.
class CNewMessage {
public:
    using DateTime = ServerNet::Protocol::Tcp::DateTime;

    CNewMessage() = default;
    CNewMessage(const CNewMessage& other) : m_buffer(other.m_buffer) {}  // the next write replaces id and values
    const NetBase::Bytes& bytes() const { return m_buffer; }

    void SetAddData(NetBase::View data);                     // appends bytes
    void SetData(NetBase::View received);                    // replaces the message by a received one
    bool GetEnd() const { return m_suboffset >= m_offset; }  // whether all values have been read
    void reset() { m_suboffset = headerSize; }               // the next read returns the first value again

    // Enumerations (packet ids, error codes) are written as their low 16 bits.
    template <class T>
    requires std::is_integral_v<T> || std::is_enum_v<T> CNewMessage& operator+(T value) {
        return append(static_cast<std::uint64_t>(value), width<T>);
    }
    CNewMessage& operator+(float value) { return *this + std::bit_cast<std::uint32_t>(value); }
    CNewMessage& operator+(DateTime time) { return *this + time.ticks; }
    CNewMessage& operator+(const NetBase::Bytes& bytes) {
        SetAddData(NetBase::ByteConvert(bytes));
        return *this;
    }
    CNewMessage& operator+(const std::vector<char16_t>& characters);
    CNewMessage& operator+(std::u16string_view text);

    template <class T>
    requires std::is_integral_v<T> || std::is_enum_v<T> T operator-(T) { return static_cast<T>(readNumber(width<T>)); }
    float operator-(float) { return std::bit_cast<float>(*this - std::uint32_t()); }
    DateTime operator-(DateTime) { return DateTime(*this - std::int64_t()); }
    NetBase::Bytes operator-(const NetBase::Bytes&) { return NetBase::cpybytearray(written(), m_suboffset); }
    std::u16string operator-(std::u16string_view) { return NetBase::ParserFromUnicode(written(), m_suboffset); }

private:
    static constexpr std::uint16_t headerSize = 8;
    template <class T>
    static constexpr std::size_t width = std::is_enum_v<T> ? 2 : sizeof(T);

    NetBase::View written() const { return NetBase::View(m_buffer).first(m_offset); }
    CNewMessage& append(std::uint64_t value, std::size_t count);
    std::uint64_t readNumber(std::size_t count);

    NetBase::Bytes m_buffer = NetBase::Bytes(6);
    std::uint16_t m_offset = 6, m_suboffset = headerSize;  // write and read positions
};
