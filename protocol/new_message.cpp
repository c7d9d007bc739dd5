#include "new_message.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

using NetBase::Bytes;
using NetBase::View;

namespace {
std::uint16_t toUint16(std::size_t count) {
    if (count > 0xFFFF) throw std::length_error("too long for a message");
    return static_cast<std::uint16_t>(count);
}

View slice(View bytes, std::size_t from, std::size_t count) {
    if (from + count > bytes.size()) throw std::out_of_range("the message ends too early");
    return bytes.subspan(from, count);
}

Bytes littleEndian(std::uint64_t value, std::size_t count) {
    Bytes bytes;
    for (; count > 0; --count, value >>= 8) bytes.push_back(static_cast<std::uint8_t>(value));
    return bytes;
}

std::uint64_t fromLittleEndian(View bytes) {
    std::uint64_t value = 0;
    for (auto i = bytes.size(); i > 0; --i) value = value << 8 | bytes[i - 1];
    return value;
}

Bytes withLengthPrefix(std::size_t count, View bytes) {
    return NetBase::SumByteArray(littleEndian(toUint16(count), 2), bytes);
}

Bytes utf16Bytes(std::span<const char16_t> text) {
    Bytes bytes;
    for (const auto unit : text) std::ranges::copy(littleEndian(unit, 2), std::back_inserter(bytes));
    return bytes;
}
}

Bytes NetBase::cpybytearray(View bytes, std::uint16_t& offset) {
    const auto found = slice(bytes, offset + 2u, fromLittleEndian(slice(bytes, offset, 2)));
    offset = toUint16(offset + 2u + found.size());
    return {found.begin(), found.end()};
}

std::string NetBase::Parser(View bytes, std::uint16_t& offset) {
    return fmt::format("{:02X}", fmt::join(cpybytearray(bytes, offset), "-"));
}

std::u16string NetBase::ParserFromUnicode(View bytes, std::uint16_t& offset) {
    const auto found = cpybytearray(bytes, offset);
    std::u16string text;
    for (std::size_t i = 0; i + 1 < found.size(); i += 2)
        text += static_cast<char16_t>(fromLittleEndian(slice(found, i, 2)));
    return text;
}

Bytes NetBase::SumByteArray(View arr1, View arr2) {
    Bytes both(arr1.begin(), arr1.end());
    both.insert(both.end(), arr2.begin(), arr2.end());
    return both;
}

Bytes NetBase::ByteConvert(View bytes) { return withLengthPrefix(bytes.size(), bytes); }
Bytes NetBase::ByteConvert(const std::vector<char16_t>& characters) {
    return withLengthPrefix(characters.size(), utf16Bytes(characters));
}
Bytes NetBase::ByteConvert(std::u16string_view text) { return ByteConvert(Bytes(text.begin(), text.end())); }

void CNewMessage::SetAddData(View data) {
    const auto end = toUint16(m_offset + data.size());
    m_buffer = NetBase::SumByteArray(written(), data);
    m_offset = end;
    std::ranges::copy(littleEndian(std::max(end, headerSize) - headerSize, 2), m_buffer.begin());
}

void CNewMessage::SetData(View received) {
    const auto message = slice(received, 0, toUint16(fromLittleEndian(slice(received, 0, 2)) + headerSize));
    m_buffer = Bytes(message.begin(), message.end());
    m_offset = toUint16(m_buffer.size());
    reset();
}

CNewMessage& CNewMessage::operator+(const std::vector<char16_t>& characters) {
    SetAddData(NetBase::ByteConvert(characters));
    return *this;
}
CNewMessage& CNewMessage::operator+(std::u16string_view text) { return *this + utf16Bytes(text); }

CNewMessage& CNewMessage::append(std::uint64_t value, std::size_t count) {
    SetAddData(littleEndian(value, count));
    return *this;
}

std::uint64_t CNewMessage::readNumber(std::size_t count) {
    const auto value = fromLittleEndian(slice(written(), m_suboffset, count));
    m_suboffset = toUint16(m_suboffset + count);
    return value;
}
