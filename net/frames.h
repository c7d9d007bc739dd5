#pragma once
#include <cstddef>
#include <optional>
#include <string>
#include <string_view>

#include "protocol/frame.h"

// Splits the bytes from a server into messages. Each consists of a packet id, the length of the body, the body, and an
// end marker, which may occur in the body too. If the id or the length is impossible, the next marker ends the message.
class Frames {
public:
    static constexpr std::size_t maxBodySize = 4 << 20;  // bytes in the body of a message

    explicit Frames(std::string endMarker) : marker(std::move(endMarker)) {}

    void add(std::string_view bytes);
    std::optional<std::string> next();  // the next complete message, without its marker; empty: none yet
    const std::string& fault() const { return fault_; }  // why no more messages can be read; empty: no error

private:
    std::string takeMessage(std::size_t length);

    std::string marker, bytes, fault_;
    std::size_t start = 0;     // where the next message starts in `bytes`
    std::size_t searched = 0;  // no marker begins between `start` and here
};
