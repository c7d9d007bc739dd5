#include "fields.h"
#include "packet.h"
#include "records.h"
#include "wire.h"

#include <concepts>
#include <limits>

using namespace ServerNet::Protocol;

namespace {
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
        value = in.text();
    else if constexpr (std::same_as<T, DateTime>)
        value = in.time();
    else
        readFields(Reader(in.bytes()), value);
}

template <class T>
void readElement(Reader& in, std::vector<T>& list) {
    if (Number<T> && in.wire == Wire::bytes)  // packed: many numbers in one field
        for (Reader packed(in.bytes()); packed.left();) readValue(packed, list.emplace_back());
    else
        readValue(in, list.emplace_back());
}

// Fields may arrive in any order. If they come in the order of the record's members, as usual, one pass reads them all.
template <class Record>
void readFields(Reader in, Record& record) {
    for (bool more = in.next(); more;) {
        const auto before = in.left();
        eachField(record, [&]<class T>(std::uint32_t number, T& value) {
            for (; more && in.number == number; more = in.next())
                if constexpr (isList<T>)
                    readElement(in, value);
                else
                    readValue(in, value);
        });
        if (more && in.left() == before) {  // a field that the record doesn't have
            in.skip();
            more = in.next();
        }
    }
}

}

template <class Record>
Record decode(std::string_view body) {
    Record record{};
    readFields(Reader(body), record);
    return record;
}

#define MESSAGE(name, id) template name decode(std::string_view);
#define ID(name, id)
#include "packets.inc"
// These two have no packet id.
template C2G_SOLDIER_RANDOMLEVELUP_REQ decode(std::string_view);
template C2G_SOLDIER_RANDOMLEVELUP_ACK decode(std::string_view);
