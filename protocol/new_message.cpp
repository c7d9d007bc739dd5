#include "new_message.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

using NetBase::Bytes;
using NetBase::View;

namespace {
std::uint16_t counted(std::size_t count) {
    if (count > 0xFFFF) throw std::length_error("too long for a message");
    return static_cast<std::uint16_t>(count);
}

View part(View bytes, std::size_t from, std::size_t count) {
    if (from + count > bytes.size()) throw std::out_of_range("the message ends too early");
    return bytes.subspan(from, count);
}

Bytes littleEndian(std::uint64_t value, std::size_t count) {
    Bytes bytes;
    for (; count > 0; --count, value >>= 8) bytes.push_back(static_cast<std::uint8_t>(value));
    return bytes;
}

std::uint64_t numberOf(View bytes) {
    std::uint64_t value = 0;
    for (auto i = bytes.size(); i > 0; --i) value = value << 8 | bytes[i - 1];
    return value;
}

Bytes behindCount(std::size_t count, View bytes) {
    return NetBase::SumByteArray(littleEndian(counted(count), 2), bytes);
}

Bytes utf16(std::span<const char16_t> text) {
    Bytes bytes;
    for (const auto unit : text) std::ranges::copy(littleEndian(unit, 2), std::back_inserter(bytes));
    return bytes;
}
}

Bytes NetBase::cpybytearray(View bytes, std::uint16_t& offset) {
    const auto found = part(bytes, offset + 2u, numberOf(part(bytes, offset, 2)));
    offset = counted(offset + 2u + found.size());
    return {found.begin(), found.end()};
}

std::string NetBase::Parser(View bytes, std::uint16_t& offset) {
    return fmt::format("{:02X}", fmt::join(cpybytearray(bytes, offset), "-"));
}

std::u16string NetBase::ParserFromUnicode(View bytes, std::uint16_t& offset) {
    const auto found = cpybytearray(bytes, offset);
    std::u16string text;
    for (std::size_t i = 0; i + 1 < found.size(); i += 2) text += static_cast<char16_t>(numberOf(part(found, i, 2)));
    return text;
}

Bytes NetBase::SumByteArray(View arr1, View arr2) {
    Bytes both(arr1.begin(), arr1.end());
    both.insert(both.end(), arr2.begin(), arr2.end());
    return both;
}

Bytes NetBase::ByteConvert(View bytes) { return behindCount(bytes.size(), bytes); }
Bytes NetBase::ByteConvert(const std::vector<char16_t>& characters) {
    return behindCount(characters.size(), utf16(characters));
}
Bytes NetBase::ByteConvert(std::u16string_view text) { return ByteConvert(Bytes(text.begin(), text.end())); }

void CNewMessage::SetAddData(View data) {
    const auto end = counted(m_offset + data.size());
    m_buffer = NetBase::SumByteArray(written(), data);
    m_offset = end;
    std::ranges::copy(littleEndian(std::max(end, head) - head, 2), m_buffer.begin());
}

void CNewMessage::SetData(View received) {
    const auto whole = part(received, 0, counted(numberOf(part(received, 0, 2)) + head));
    m_buffer = Bytes(whole.begin(), whole.end());
    m_offset = counted(m_buffer.size());
    reset();
}

CNewMessage& CNewMessage::operator+(const std::vector<char16_t>& characters) {
    SetAddData(NetBase::ByteConvert(characters));
    return *this;
}
CNewMessage& CNewMessage::operator+(std::u16string_view text) { return *this + utf16(text); }

CNewMessage& CNewMessage::append(std::uint64_t value, std::size_t count) {
    SetAddData(littleEndian(value, count));
    return *this;
}

std::uint64_t CNewMessage::take(std::size_t count) {
    const auto value = numberOf(part(written(), m_suboffset, count));
    m_suboffset = counted(m_suboffset + count);
    return value;
}
