#pragma once
#include <cstddef>
#include <optional>
#include <string>
#include <string_view>

#include "protocol/frame.h"

// Cuts the bytes that a server sends into messages. Each is a packet id, a length, as many bytes, and an end marker. A
// message may hold the marker inside; where the head makes no sense, the next marker ends it.
class Frames {
public:
    static constexpr std::size_t longest = 4 << 20;  // of a message without its head

    explicit Frames(std::string endMarker) : marker(std::move(endMarker)) {}

    void add(std::string_view bytes);
    std::optional<std::string> next();                   // the next whole message without its marker
    const std::string& fault() const { return fault_; }  // why no further message can be cut; empty: all is well

private:
    std::string cut(std::size_t length);

    std::string marker, bytes, fault_;
    std::size_t start = 0;     // of the next message
    std::size_t searched = 0;  // no marker begins between start and here
};
