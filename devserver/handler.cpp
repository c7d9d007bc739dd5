#include "devserver/handler.h"

#include "devserver/repeats.h"
#include "engine/log.h"

namespace Server {
namespace {
std::map<PACKET, Handler::Entry>& table() {
    static std::map<PACKET, Handler::Entry> all;
    return all;
}

bool isCheat(PACKET request) { return static_cast<std::uint32_t>(request) >> 8 == 0x43; }

// Appends the response, unless the request is refused. A handler can refuse by throwing a Refusal, or by the Result of
// its response. That response is then thrown as an Outcome, to roll back the transaction.
void answer(World& world, Session& session, const Message& request) {
    if (isCheat(request.id)) require(world.cheaters.contains(session.user), ERR_CHEAT_IS_BAN);
    const auto found = table().find(request.id);
    if (found == table().end()) {
        Log::warning("refused {}: this server doesn't implement it", nameOf(request.id));
        throw Refusal(ERR_NOT_SUCCESS_STOREPRODURES);
    }
    require(session.state() >= found->second.minState, ERR_ACCOUNT_NOT_LOGIN);
    if (Repeats::answer(world, session, request)) return;

    auto& outbox = session.outbox;
    const auto start = outbox.size();
    world.transact(
        [&] {
            const auto outcome = found->second.run(world, session, request.body);
            if (!outcome.answer.empty() && outcome.answer.back().id != answerOf(request.id))
                Log::error("{} isn't the id after {}, so the game doesn't take it for the response",
                           nameOf(outcome.answer.back().id), nameOf(request.id));
            if (outcome.refused) throw outcome;
            outbox.insert(outbox.begin() + session.responseIndex, outcome.answer.begin(), outcome.answer.end());
        },
        [&] { Repeats::remember(world, session, request, std::span(outbox).subspan(start)); });
}
}

void Handler::add(PACKET request, Entry entry) {
    if (!table().emplace(request, std::move(entry)).second)
        Log::error("{} has two handlers; the second one is ignored", nameOf(request));
}

std::vector<Message> refusal(PACKET request, ERR_CODE code) {
    const auto result = static_cast<std::uint16_t>(code);
    if (request == PACKET::C2G_USER_DATA_REQ) return partsOf({.Result = result});
    if (!isAnswered(request)) return {};
    return {{answerOf(request), encode(C2G_USER_CREATE_ACK{.Result = result})}};  // every response begins with Result
}

void handle(World& world, Session& session, const Message& request) {
    std::vector<Message> response;
    try {
        if (request.id == PACKET::C2G_SERVER_HEARTBEAT_ACK)
            Repeats::handlePong(world, session);
        else if (isAnswered(request.id))
            answer(world, session, request);
        else
            Log::note("received {}, which needs no response", nameOf(request.id));
    } catch (const Handler::Outcome& outcome) {
        response = outcome.answer;
    } catch (const Refusal& refused) {
        response = refusal(request.id, refused.code);
    } catch (const std::exception& fault) {
        Log::error("{} has failed, and its changes were undone: {}", nameOf(request.id), fault.what());
        response = refusal(request.id, ERR_NOT_SUCCESS_STOREPRODURES);
    }
    session.outbox.insert(session.outbox.end(), response.begin(), response.end());
}

}
