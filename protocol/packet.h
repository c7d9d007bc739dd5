#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>

// The packet ids. A message's record has the same name as its id. The id of a response is that of its request plus one,
// except for C2G_USER_DATA_REQ (see answerOf).
enum class PACKET : std::int32_t {
#define MESSAGE(name, id) name = id,
#define ID(name, id) name = id,
#include "packets.inc"
};

// Returns the name of an id, or its digits if it has none.
std::string nameOf(PACKET);
bool isListed(PACKET);  // whether packets.inc has the id
std::optional<PACKET> packetNamed(std::string_view name);

// Whether the server responds to a message of the game. It doesn't respond to the heartbeat's reply, to the statistics
// of a battle, and to the seven messages in records/letters.h, whose ids run from C2G_ABCDEFGH_REQ to C2G_WXYZABCD_REQ.
constexpr bool isAnswered(PACKET request) {
    return request != PACKET::C2G_SERVER_HEARTBEAT_ACK && request != PACKET::C2G_CLIENT_PLAY_INFO_REQ &&
           (request < PACKET::C2G_ABCDEFGH_REQ || request > PACKET::C2G_WXYZABCD_REQ);
}

// Returns the id of the response to a request. The response to C2G_USER_DATA_REQ consists of five messages; this
// returns the id of the last one.
constexpr PACKET answerOf(PACKET request) {
    if (request == PACKET::C2G_USER_DATA_REQ) return PACKET::C2G_USER_DATA_ACK5;
    return static_cast<PACKET>(static_cast<std::uint32_t>(request) + 1);
}

namespace ServerNet::Protocol::Tcp {
#define MESSAGE(name, id) struct name;
#define ID(name, id)
#include "packets.inc"
}  // namespace ServerNet::Protocol::Tcp

// The packet id of a record: packetOf<C2G_DUNGEON_ENTER_REQ>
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
