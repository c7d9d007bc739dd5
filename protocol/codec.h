#pragma once
#include <stdexcept>
#include <string>
#include <string_view>

// A body that is no such record: cut short, of wrong types, or out of range.
struct DecodeError : std::runtime_error {
    using runtime_error::runtime_error;
};

// A record as the body of its message, and back. Built for every message of packet.h.
template <class Record>
std::string encode(const Record& record);
template <class Record>
Record decode(std::string_view body);
