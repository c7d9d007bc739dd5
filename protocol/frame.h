#pragma once
#include <cstdint>
#include <string>
#include <string_view>

// A message on the wire: packet id and length of the body, 32 bits each, low byte first; then the body. Messages from
// the server end with a marker.
constexpr std::size_t packetHead = 8;
constexpr std::string_view endMarker = "J&K*L(";

std::string PacketCombine(std::int32_t PacketID, std::string_view body);  // returns a message without the marker
std::int32_t int32At(std::string_view bytes, std::size_t at);             // throws std::out_of_range past the end
