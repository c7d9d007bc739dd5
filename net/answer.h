#pragma once
#include <functional>
#include <string_view>

#include "net/server_manager.h"
#include "protocol/codec.h"
#include "protocol/packet.h"
#include "protocol/records.h"

// The table of all Answer objects.
namespace Answers {
using Apply = std::function<void(std::string_view body)>;
void add(PACKET packet, Apply apply, std::function<void()> failed);
}

// Handles one kind of message from the server. Each feature defines its own in answers.cpp:
//
// static const Answer<C2G_MAILBOX_REWARDGET_ACK> mailReward{
//     [](const auto& ack) { CMailManager::GetInst().ReciveMail(ack); }};
//
// Before a handler is called, the request's wait overlay is closed. If the server has refused the request, a popup
// tells the player, and `applied` isn't called; `refused` replaces that popup, and can call ErrorPopup itself. If the
// message can't be read or applied, this is logged and `failed` is called, so that the game doesn't remain stuck.
template <class Record>
class Answer {
public:
    using Handler = std::function<void(const Record&)>;

    explicit Answer(Handler applied, Handler refused = {}, std::function<void()> failed = {}) {
        const auto apply = [applied, refused](std::string_view body) {
            const auto answer = decode<Record>(body);
            if constexpr (requires { answer.Result; })
                if (answer.Result != 0) {
                    if (refused) return refused(answer);
                    return server().ErrorPopup(static_cast<ERR_CODE>(answer.Result));
                }
            applied(answer);
        };
        Answers::add(packetOf<Record>, apply, std::move(failed));
    }
};
