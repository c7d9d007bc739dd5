#include "net/answer.h"

#include <map>

#include "engine/log.h"
#include "protocol/frame.h"

namespace {
std::map<PACKET, Answers::Apply>& table() {
    static std::map<PACKET, Answers::Apply> all;
    return all;
}
}

void Answers::known(PACKET packet, Apply apply) {
    if (!table().emplace(packet, std::move(apply)).second) Log::error("{} is answered twice", nameOf(packet));
}

void ServerManager::RecivePacket(std::string_view packet) {
    if (packet.size() < packetHead) return Log::error("a packet of {} bytes has no head", packet.size());
    const auto id = static_cast<PACKET>(int32At(packet, 0));
    const auto length = int32At(packet, 4);
    const auto body = packet.substr(packetHead);
    if (length < 0 || static_cast<std::size_t>(length) > body.size())
        return Log::error("{} tells of {} bytes, but has {}", nameOf(id), length, body.size());

    answered(id);
    const auto apply = table().find(id);
    if (apply == table().end()) return Log::note("{} is not handled", nameOf(id));
    try {
        apply->second(body.substr(0, length));
    } catch (const std::exception& problem) {
        Log::error("{}: {}", nameOf(id), problem.what());
    }
}
