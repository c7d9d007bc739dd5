#include "errors.h"
#include "packet.h"

// clang-format off
std::string nameOf(PACKET packet) {
    switch (packet) {
#define MESSAGE(name, id) case PACKET::name: return #name;
#define ID MESSAGE
#include "packets.inc"
    }
    return std::to_string(static_cast<std::int32_t>(packet));
}

std::string nameOf(ERR_CODE result) {
    switch (result) {
#define ERROR(name, code) case name: return #name;
#include "errors.inc"
    }
    return std::to_string(static_cast<std::int32_t>(result));
}
