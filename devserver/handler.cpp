#include "devserver/handler.h"

#include "engine/log.h"

namespace Server {
namespace {
std::map<PACKET, Handler::Entry>& table() {
    static std::map<PACKET, Handler::Entry> all;
    return all;
}

std::vector<Message> answerTo(World& world, Session& session, const Message& request) {
    const auto found = table().find(request.id);
    if (found == table().end()) {
        Log::warning("{} has no handler", nameOf(request.id));
        return refusal(request.id, ERR_NOT_SUCCESS_STOREPRODURES);
    }
    const auto& handler = found->second;
    if (session.state() < handler.least) return refusal(request.id, ERR_ACCOUNT_NOT_LOGIN);

    auto* const user = session.user;
    const bool once = handler.effect == Handler::once;
    if (once && user->lastRequest.id == request.id && user->lastRequest.body == request.body) return {user->lastAnswer};

    const auto before = user ? std::optional(*user) : std::nullopt;
    const auto told = session.outbox.size();
    const auto takeBack = [&] {
        if (user && session.user == user) *user = *before;
        session.outbox.resize(told);
    };
    try {
        auto [answer, refused] = handler.run(world, session, request.body);
        if (refused) return takeBack(), answer;
        if (once) user->lastRequest = request, user->lastAnswer = answer.front();
        if (session.user) world.save(*session.user);
        if (session.account) world.save(*session.account);
        return answer;
    } catch (const std::exception& fault) {
        Log::error("{}: {}", nameOf(request.id), fault.what());
        takeBack();
        return refusal(request.id, ERR_NOT_SUCCESS_STOREPRODURES);
    }
}
}

void Handler::add(PACKET request, Entry entry) {
    if (!table().emplace(request, std::move(entry)).second) Log::error("{} is handled twice", nameOf(request));
}

std::vector<Message> refusal(PACKET request, ERR_CODE why) {
    const auto result = static_cast<std::uint16_t>(why);
    if (request == PACKET::C2G_USER_DATA_REQ) return partsOf({.Result = result});
    return {{answerOf(request), encode(C2G_USER_CREATE_ACK{.Result = result})}};  // every answer begins like this one
}

void handle(World& world, Session& session, const Message& request) {
    if (request.id == PACKET::C2G_SERVER_HEARTBEAT_ACK) return;
    if (!isAnswered(request.id)) return Log::note("heard {}", nameOf(request.id));
    const auto place = std::ssize(session.outbox);  // before what the handler has to tell besides
    const auto answer = answerTo(world, session, request);
    session.outbox.insert(session.outbox.begin() + place, answer.begin(), answer.end());
}

}
