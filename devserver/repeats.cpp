#include "devserver/repeats.h"

#include "devserver/keys.h"
#include "devserver/mail.h"
#include "devserver/saved.h"
#include "protocol/resent_requests.h"

namespace Server::Repeats {
namespace {
struct HandledRequest {
    Message request;
    std::vector<Message> sent;  // the response, and other messages sent with it
};
// Battle requests whose responses may be lost, oldest first.
const Saved<std::vector<HandledRequest>> recentRequests{"battle requests", true};
constexpr std::size_t maxStored = 8;

// Returns a stored message as it is sent again. Messages that describe a whole state or set the game's clock get
// present values.
Message refreshed(const World& world, const User& user, const Message& message) {
    if (message.id == PACKET::C2G_KEY_LOAD_ACK) return Message::of(keyNotice(world, user));
    if (message.id == PACKET::C2G_MAILBOX_LOAD_ACK) return Message::of(mailList(world, user));
    if (message.id == PACKET::C2G_UPDATE_ACHIEVEMEN_ACK) {  // the count may have been reset at midnight
        auto progress = decode<C2G_UPDATE_ACHIEVEMEN_ACK>(message.body);
        if (const auto* own = find(user.data.AchievementList, &SAchievement::achievement_pk, progress.Achievement_PK))
            progress.Now_Count = own->now_count;
        return Message::of(progress);
    }
    return message;
}
}

void expect(const World& world, Session& session) {
    session.repeats = Session::Repeats{};
    for (auto& done : recentRequests.read(world, session.user)) session.repeats->requests.push_back(done.request);
}

void markEnd(Session& session) {
    if (!session.repeats || session.repeats->endPing) return;
    session.ping();
    session.repeats->endPing = session.pings;
}

// Once the game has answered the heartbeat of markEnd(), it has repeated all requests that it still waits for. So those
// from before the login are no longer kept.
void handlePong(World& world, Session& session) {
    ++session.pongs;
    if (!session.repeats || !session.repeats->endPing || session.pongs < session.repeats->endPing) return;
    const auto settled = std::exchange(session.repeats, {})->requests;
    if (settled.empty() || !session.user) return;
    world.transact([&] {
        auto& list = recentRequests.edit(world, session.user);
        for (auto& request : settled)
            if (const auto done = std::ranges::find(list, request, &HandledRequest::request); done != list.end())
                list.erase(done);
    });
}

bool answer(const World& world, Session& session, const Message& request) {
    if (!session.repeats || !session.user) return false;
    auto& expected = session.repeats->requests;
    const auto& list = recentRequests.read(world, session.user);
    const auto awaited = std::ranges::find(expected, request);
    const auto done = std::ranges::find(list.rbegin(), list.rend(), request, &HandledRequest::request);
    if (done == list.rend()) return false;
    // If the earlier request came after the login, an equal entry begins a new battle. An equal result is a repeat even
    // then: if a battle ends during the reconnect, the game can send its result twice.
    if (awaited != expected.end())
        expected.erase(awaited);
    else if (findResentRequest(request.id)->kind == ResentRequest::entry)
        return false;
    for (auto& message : done->sent) session.outbox.push_back(refreshed(world, *world.findUser(session.user), message));
    return true;
}

// A battle's result shows that the response to its entry has arrived, and the next entry shows the same for the result.
// The earlier request is then no longer kept.
void remember(World& world, Session& session, const Message& request, std::span<const Message> sent) {
    const auto isSettled = [&](const HandledRequest& done) {
        return familyOf(done.request.id) == familyOf(request.id) && done.request.id != request.id;
    };
    if (!session.user) return;
    if (!findResentRequest(request.id) && std::ranges::none_of(recentRequests.read(world, session.user), isSettled))
        return;
    auto& list = recentRequests.edit(world, session.user);
    std::erase_if(list, isSettled);
    if (findResentRequest(request.id)) list.push_back({request, {sent.begin(), sent.end()}});
    if (list.size() > maxStored) list.erase(list.begin());
}

}
