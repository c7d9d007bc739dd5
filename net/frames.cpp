#include "frames.h"

#include <fmt/core.h>

#include "protocol/packet.h"

void Frames::add(std::string_view more) {
    if (start > bytes.size() / 2) {
        bytes.erase(0, start);
        searched -= start;
        start = 0;
    }
    bytes += more;
}

std::string Frames::takeMessage(std::size_t length) {
    auto message = bytes.substr(start, length);
    start += length + marker.size();
    searched = start;
    return message;
}

std::optional<std::string> Frames::next() {
    if (!fault_.empty()) return {};
    const auto rest = std::string_view(bytes).substr(start);
    if (rest.size() >= packetHead && isListed(static_cast<PACKET>(int32At(rest, 0)))) {
        const std::size_t length = static_cast<std::uint32_t>(int32At(rest, 4));
        if (length <= maxBodySize) {
            const auto messageSize = packetHead + length;
            if (rest.size() < messageSize + marker.size()) return {};
            if (rest.substr(messageSize, marker.size()) == marker) return takeMessage(messageSize);
            fault_ = fmt::format("{} of {} bytes does not end with the marker",
                                 nameOf(static_cast<PACKET>(int32At(rest, 0))), length);
            return {};
        }
    }
    const auto end = bytes.find(marker, searched);
    if (end != bytes.npos) return takeMessage(end - start);
    searched = std::max(searched, bytes.size() - std::min(bytes.size(), marker.size() - 1));
    if (rest.size() > packetHead + maxBodySize + marker.size())
        fault_ = "no end marker within the length of the longest message";
    return {};
}
