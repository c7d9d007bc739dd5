#include "fields.h"
#include "packet.h"
#include "records.h"
#include "wire.h"

#include <concepts>

using namespace ServerNet::Protocol;

namespace {
template <class Record>
void writeFields(Writer& out, const Record& record);

template <class T>
void writeField(Writer& out, std::uint32_t number, const T& value) {
    if constexpr (std::is_enum_v<T>)
        if (value < T{} || value > T::last)
            throw std::out_of_range("a field has a value that its enumeration doesn't have");
    if constexpr (Number<T>)
        out.number(number, static_cast<std::uint64_t>(value));
    else if constexpr (std::same_as<T, float>)
        out.float32(number, value);
    else if constexpr (std::same_as<T, std::string>)
        out.text(number, value);
    else if constexpr (std::same_as<T, DateTime>)
        out.time(number, value);
    else
        out.record(number, [&] { writeFields(out, value); });
}

// Omits zeros, missing texts and empty lists. Records and times are always written.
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

}

template <class Record>
std::string encode(const Record& record) {
    Writer out;
    writeFields(out, record);
    return out.take();
}

#define MESSAGE(name, id) template std::string encode(const name&);
#define ID(name, id)
#include "packets.inc"
// These two have no packet id.
template std::string encode(const C2G_SOLDIER_RANDOMLEVELUP_REQ&);
template std::string encode(const C2G_SOLDIER_RANDOMLEVELUP_ACK&);
