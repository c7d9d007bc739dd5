#pragma once
#include "fields.h"
#include "wire.h"

#include <concepts>
#include <limits>

using ServerNet::Protocol::Tcp::String;

// How the members of any record are written and read

template <class T>
concept Number = std::integral<T> || std::is_enum_v<T>;
template <class T>
constexpr bool isList = false;
template <class T>
constexpr bool isList<std::vector<T>> = true;

template <class Record>
void writeFields(Writer& out, const Record& record);

template <class T>
void writeField(Writer& out, std::uint32_t number, const T& value) {
    if constexpr (Number<T>) {
        out.header(number, Wire::varint);
        out.varint(static_cast<std::uint64_t>(value));  // a negative number takes all 64 bits
    } else if constexpr (std::same_as<T, float>) {
        out.header(number, Wire::fixed32);
        out.raw(&value, sizeof value);
    } else {
        out.header(number, Wire::bytes);
        const auto start = out.open();
        if constexpr (std::same_as<T, std::string>)
            out.raw(value.data(), value.size());
        else if constexpr (std::same_as<T, DateTime>)
            out.time(value);
        else
            writeFields(out, value);
        out.close(start);
    }
}

// Left out: zeros, absent texts, empty lists. Records and times always stand.
template <class Record>
void writeFields(Writer& out, const Record& record) {
    eachField(record, [&]<class T>(std::uint32_t number, const T& value) {
        if constexpr (isList<T>) {
            for (const auto& element : value) writeField(out, number, element);
        } else if constexpr (std::same_as<T, String>) {
            if (value) writeField(out, number, *value);
        } else if constexpr (Number<T> || std::same_as<T, float>) {
            if (value != T{}) writeField(out, number, value);
        } else {
            writeField(out, number, value);
        }
    });
}

template <class Record>
void readFields(Reader in, Record& record);

template <class T>
void readValue(Reader& in, T& value) {
    using Limits = std::numeric_limits<T>;
    if constexpr (std::same_as<T, std::int64_t>)
        value = in.int64();
    else if constexpr (std::signed_integral<T>)
        value = static_cast<T>(in.int32(Limits::min(), Limits::max()));
    else if constexpr (std::integral<T>)
        value = static_cast<T>(in.uint32(Limits::max()));
    else if constexpr (std::is_enum_v<T>)
        value = static_cast<T>(in.int32(0, static_cast<std::int32_t>(T::last)));
    else if constexpr (std::same_as<T, float>)
        value = in.float32();
    else if constexpr (std::same_as<T, String>)
        value = std::string(in.bytes());
    else if constexpr (std::same_as<T, DateTime>)
        value = in.time();
    else
        readFields(Reader(in.bytes()), value);
}

// Fields come in any order, mostly in ours: each round takes those that are.
template <class Record>
void readFields(Reader in, Record& record) {
    for (bool more = in.next(); more;) {
        const auto before = in.left();
        eachField(record, [&]<class T>(std::uint32_t number, T& value) {
            for (; more && in.number == number; more = in.next()) {
                if constexpr (!isList<T>) {
                    readValue(in, value);
                } else {
                    if constexpr (Number<typename T::value_type>) {
                        if (in.wire == Wire::bytes) {  // all numbers in one run
                            for (Reader run(in.bytes()); run.left();) readValue(run, value.emplace_back());
                            continue;
                        }
                    }
                    readValue(in, value.emplace_back());
                }
            }
        });
        if (more && in.left() == before) {  // no member of this record
            in.skip();
            more = in.next();
        }
    }
}

template <class Record>
std::string encode(const Record& record) {
    Writer out;
    writeFields(out, record);
    return std::move(out.out);
}

template <class Record>
Record decode(std::string_view body) {
    Record record{};
    readFields(Reader(body), record);
    return record;
}
