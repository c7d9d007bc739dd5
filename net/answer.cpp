#include "net/answer.h"

#include <map>

#include "engine/log.h"
#include "protocol/frame.h"

namespace {
struct Case {
    Answers::Apply apply;
    std::function<void()> failed;
};
std::map<PACKET, Case>& table() {
    static std::map<PACKET, Case> all;
    return all;
}
}

void Answers::add(PACKET packet, Apply apply, std::function<void()> failed) {
    if (!table().emplace(packet, Case{std::move(apply), std::move(failed)}).second)
        Log::error("{} is answered twice", nameOf(packet));
}

void ServerManager::RecivePacket(std::string_view packet) {
    if (packet.size() < packetHead) return Log::error("a packet of {} bytes has no head", packet.size());
    const auto id = static_cast<PACKET>(int32At(packet, 0));
    const auto length = int32At(packet, 4);
    const auto body = packet.substr(packetHead);
    const auto found = table().find(id);
    if (length < 0 || static_cast<std::size_t>(length) > body.size()) {
        Log::error("{} tells of {} bytes, but has {}", nameOf(id), length, body.size());
        if (found != table().end() && found->second.failed) found->second.failed();
        return;
    }

    awaited = settleRequest(id);
    if (found == table().end())
        return awaited ? Log::error("{} is not handled", nameOf(id)) : Log::note("{} is not handled", nameOf(id));
    try {
        found->second.apply(body.substr(0, length));
    } catch (const std::exception& problem) {
        Log::error("{}: {}", nameOf(id), problem.what());
        if (found->second.failed) found->second.failed();
    }
}
