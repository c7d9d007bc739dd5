#pragma once
#include <cstdint>
#include <string>
#include <type_traits>

// The packet ids. A message's record has the name of its id; an answer's id is its request's plus one.
enum class PACKET : std::int32_t {
#define MESSAGE(name, id) name = id,
#define ID(name, id) name = id,
#include "packets.inc"
};

// The name as written, or the digits of an id that has none.
std::string nameOf(PACKET);

namespace ServerNet::Protocol::Tcp {
#define MESSAGE(name, id) struct name;
#define ID(name, id)
#include "packets.inc"
}  // namespace ServerNet::Protocol::Tcp

// The id under which a record travels: packetOf<C2G_DUNGEON_ENTER_REQ>
template <class Record>
constexpr PACKET packetOf = [] {
    static_assert(std::is_void_v<Record>, "no packet id names this record");
    return PACKET{};
}();
#define MESSAGE(name, id) \
    template <>           \
    inline constexpr PACKET packetOf<ServerNet::Protocol::Tcp::name> = PACKET::name;
#define ID(name, id)
#include "packets.inc"
