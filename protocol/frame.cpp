#include "frame.h"

std::int32_t int32At(std::string_view bytes, std::size_t at) {
    std::uint32_t value = 0;
    for (int i = 3; i >= 0; --i) value = value << 8 | static_cast<unsigned char>(bytes.at(at + i));
    return static_cast<std::int32_t>(value);
}

std::string PacketCombine(std::int32_t PacketID, std::string_view body) {
    std::string packet;
    packet.reserve(packetHead + body.size());
    for (auto value : {static_cast<std::uint32_t>(PacketID), static_cast<std::uint32_t>(body.size())})
        for (int i = 0; i < 4; ++i) packet += static_cast<char>(value >> 8 * i);
    return packet += body;
}
