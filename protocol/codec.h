#pragma once
#include <stdexcept>
#include <string>
#include <string_view>

// Thrown for a body that can't be decoded: truncated, or with values of wrong types or out of range.
struct DecodeError : std::runtime_error {
    using runtime_error::runtime_error;
};

// Convert a record to the body of its message and back. Instantiated for every message in packet.h.
template <class Record>
std::string encode(const Record& record);
template <class Record>
Record decode(std::string_view body);
