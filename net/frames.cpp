#include "frames.h"

#include <fmt/core.h>

#include "protocol/packet.h"

namespace {
bool isKnown(std::int32_t id) {
    switch (static_cast<PACKET>(id)) {
#define MESSAGE(name, number) case PACKET::name:
#define ID MESSAGE
#include "protocol/packets.inc"
        return true;
    }
    return false;
}
}

std::int32_t int32At(std::string_view bytes, std::size_t at) {
    std::uint32_t value = 0;
    for (int i = 3; i >= 0; --i) value = value << 8 | static_cast<unsigned char>(bytes.at(at + i));
    return static_cast<std::int32_t>(value);
}

std::string PacketCombine(std::int32_t PacketID, std::string_view body) {
    std::string packet;
    packet.reserve(Frames::head + body.size());
    for (auto value : {static_cast<std::uint32_t>(PacketID), static_cast<std::uint32_t>(body.size())})
        for (int i = 0; i < 4; ++i) packet += static_cast<char>(value >> 8 * i);
    return packet += body;
}

void Frames::add(std::string_view more) {
    if (start > bytes.size() / 2) {
        bytes.erase(0, start);
        searched -= start;
        start = 0;
    }
    bytes += more;
}

std::string Frames::cut(std::size_t length) {
    auto message = bytes.substr(start, length);
    start += length + marker.size();
    searched = start;
    return message;
}

std::optional<std::string> Frames::next() {
    if (!fault_.empty()) return {};
    const auto rest = std::string_view(bytes).substr(start);
    if (rest.size() >= head && isKnown(int32At(rest, 0))) {
        const std::size_t length = static_cast<std::uint32_t>(int32At(rest, 4));
        if (length <= longest) {
            const auto whole = head + length;
            if (rest.size() < whole + marker.size()) return {};
            if (rest.substr(whole, marker.size()) == marker) return cut(whole);
            fault_ = fmt::format("{} of {} bytes does not end with the marker",
                                 nameOf(static_cast<PACKET>(int32At(rest, 0))), length);
            return {};
        }
    }
    const auto end = bytes.find(marker, searched);
    if (end != bytes.npos) return cut(end - start);
    searched = std::max(searched, bytes.size() - std::min(bytes.size(), marker.size() - 1));
    if (rest.size() > head + longest + marker.size()) fault_ = "no end marker within the longest message";
    return {};
}
