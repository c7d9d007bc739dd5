#pragma once
#include "../types.h"

namespace ServerNet::Protocol::Tcp {

// Seven messages that the game never sends. Each contains a list of bytes.
struct C2G_ABCDEFGH_REQ {
    std::vector<std::uint8_t> A{};
};

struct C2G_IGHKMLOP_REQ {
    std::vector<std::uint8_t> A{};
};

struct C2G_QRSTUVWX_REQ {
    std::vector<std::uint8_t> A{};
};

struct C2G_YZABCDEF_REQ {
    std::vector<std::uint8_t> A{};
};

struct C2G_GHIJKLMN_REQ {
    std::vector<std::uint8_t> A{};
};

struct C2G_OPQRSTUV_REQ {
    std::vector<std::uint8_t> A{};
};

struct C2G_WXYZABCD_REQ {
    std::vector<std::uint8_t> A{};
};

}  // namespace ServerNet::Protocol::Tcp
