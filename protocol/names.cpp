#include <algorithm>

#include "errors.h"
#include "packet.h"

namespace {
template <class Enum>
struct Named {
    Enum value;
    std::string_view name;
};

constexpr Named<PACKET> packets[] = {
#define MESSAGE(name, id) {PACKET::name, #name},
#define ID MESSAGE
#include "packets.inc"
};
constexpr Named<ERR_CODE> errors[] = {
#define ERROR(name, code) {name, #name},
#include "errors.inc"
};

template <class Enum, std::size_t count>
std::string findName(const Named<Enum> (&entries)[count], Enum value) {
    const auto found = std::ranges::find(entries, value, &Named<Enum>::value);
    return found == std::end(entries) ? std::to_string(static_cast<std::int32_t>(value)) : std::string(found->name);
}

template <class Enum, std::size_t count>
std::optional<Enum> findValue(const Named<Enum> (&entries)[count], std::string_view name) {
    const auto found = std::ranges::find(entries, name, &Named<Enum>::name);
    return found == std::end(entries) ? std::nullopt : std::optional(found->value);
}
}

std::string nameOf(PACKET packet) { return findName(packets, packet); }
std::string nameOf(ERR_CODE result) { return findName(errors, result); }
std::optional<PACKET> packetNamed(std::string_view name) { return findValue(packets, name); }
std::optional<ERR_CODE> errorNamed(std::string_view name) { return findValue(errors, name); }

bool isListed(PACKET packet) {
    switch (packet) {  // a duplicate id doesn't compile
#define MESSAGE(name, id) case PACKET::name:
#define ID MESSAGE
#include "packets.inc"
        return true;
    }
    return false;
}
