#pragma once
#include "../types.h"

namespace ServerNet::Protocol::Tcp {

// Seven messages of bytes that nothing in the client fills. Each byte travels as a number of its own.
struct C2G_ABCDEFGH_REQ {
    std::vector<std::uint8_t> A{};  // the bytes given to the sender, in their order
};

struct C2G_IGHKMLOP_REQ {
    std::vector<std::uint8_t> A{};  // the bytes given to the sender, in their order
};

struct C2G_QRSTUVWX_REQ {
    std::vector<std::uint8_t> A{};  // the bytes given to the sender, in their order
};

struct C2G_YZABCDEF_REQ {
    std::vector<std::uint8_t> A{};  // the bytes given to the sender, in their order
};

struct C2G_GHIJKLMN_REQ {
    std::vector<std::uint8_t> A{};  // the bytes given to the sender, in their order
};

struct C2G_OPQRSTUV_REQ {
    std::vector<std::uint8_t> A{};  // the bytes given to the sender, in their order
};

struct C2G_WXYZABCD_REQ {
    std::vector<std::uint8_t> A{};  // the bytes given to the sender, in their order
};

}  // namespace ServerNet::Protocol::Tcp
