#pragma once
#include <functional>
#include <string_view>

#include "net/server_manager.h"
#include "protocol/codec.h"
#include "protocol/packet.h"
#include "protocol/records.h"

// The table behind all answers.
namespace Answers {
using Apply = std::function<void(std::string_view body)>;
void add(PACKET packet, Apply apply, std::function<void()> failed);
}

// What one kind of message from the server does. It stands in answers.cpp of its feature:
//
// static const Answer<C2G_MAILBOX_REWARDGET_ACK> mailReward{
//     [](const auto& ack) { CMailManager::GetInst().ReciveMail(ack); }};
//
// Its request's wait overlay is closed by then. A refused result was shown to the player, and the handler is not
// called. An answer that refuses in its own way says so in a second function, which ErrorPopup helps. A body that
// can't be read or applied is logged; where the game would be stuck without it, a third function leads on.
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
