#include "net/answer.h"

#include <map>

#include "engine/log.h"
#include "protocol/frame.h"

namespace {
struct MessageHandler {
    Answers::Apply apply;
    std::function<void()> failed;
};
std::map<PACKET, MessageHandler>& table() {
    static std::map<PACKET, MessageHandler> all;
    return all;
}
}

void Answers::add(PACKET packet, Apply apply, std::function<void()> failed) {
    if (!table().emplace(packet, MessageHandler{std::move(apply), std::move(failed)}).second)
        Log::error("{} has two handlers; only the first is used", nameOf(packet));
}

void ServerManager::RecivePacket(std::string_view packet) {
    if (packet.size() < packetHead)
        return Log::error("a message of {} bytes is too short: its id and length are incomplete", packet.size());
    const auto id = static_cast<PACKET>(int32At(packet, 0));
    const auto length = int32At(packet, 4);
    const auto body = packet.substr(packetHead);
    const auto found = table().find(id);
    if (length < 0 || static_cast<std::size_t>(length) > body.size()) {
        Log::error("{} should have a body of {} bytes, but has only {}", nameOf(id), length, body.size());
        if (found != table().end() && found->second.failed) found->second.failed();
        return;
    }

    awaited = settleRequest(id);
    if (found == table().end())
        return awaited ? Log::error("there is no handler for {}", nameOf(id))
                       : Log::note("there is no handler for {}", nameOf(id));
    try {
        found->second.apply(body.substr(0, length));
    } catch (const std::exception& problem) {
        Log::error("{}: {}", nameOf(id), problem.what());
        if (found->second.failed) found->second.failed();
    }
}
