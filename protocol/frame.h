#pragma once
#include <cstdint>
#include <string>
#include <string_view>

// How a message travels: its packet id and the length of its body, 32 bits each with the low byte first, then the body.
// What the server sends ends with a marker.
constexpr std::size_t packetHead = 8;
constexpr std::string_view endMarker = "J&K*L(";

std::string PacketCombine(std::int32_t PacketID, std::string_view body);
std::int32_t int32At(std::string_view bytes, std::size_t at);
