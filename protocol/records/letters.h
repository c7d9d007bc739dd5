#pragma once
#include "../types.h"

namespace ServerNet::Protocol::Tcp {

// 0x1020
struct C2G_ABCDEFGH_REQ {
    std::vector<std::uint8_t> A{};  // the bytes given to the sender, in their order
};

// 0x1021
struct C2G_IGHKMLOP_REQ {
    std::vector<std::uint8_t> A{};  // the bytes given to the sender, in their order
};

// 0x1022
struct C2G_QRSTUVWX_REQ {
    std::vector<std::uint8_t> A{};  // the bytes given to the sender, in their order
};

// 0x1023
struct C2G_YZABCDEF_REQ {
    std::vector<std::uint8_t> A{};  // the bytes given to the sender, in their order
};

// 0x1024
struct C2G_GHIJKLMN_REQ {
    std::vector<std::uint8_t> A{};  // the bytes given to the sender, in their order
};

// 0x1025
struct C2G_OPQRSTUV_REQ {
    std::vector<std::uint8_t> A{};  // the bytes given to the sender, in their order
};

// 0x1026
struct C2G_WXYZABCD_REQ {
    std::vector<std::uint8_t> A{};  // the bytes given to the sender, in their order
};

}  // namespace ServerNet::Protocol::Tcp
