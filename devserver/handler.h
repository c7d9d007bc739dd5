#pragma once
#include <functional>

#include "devserver/players.h"
#include "devserver/world.h"
#include "protocol/errors.h"

namespace Server {

// Answers a request, into the session's outbox. What changed is saved before the answer leaves.
void handle(World& world, Session& session, const Message& request);
// The answer to a request that is turned down.
std::vector<Message> refusal(PACKET request, ERR_CODE why);

// What one kind of request does. It stands in the file of its family, below handlers/:
//
// C2G_REVIEW_ACK review(World& world, User& user, const C2G_REVIEW_REQ& request) { … }
// const Handler reviewed{review};
//
// A handler refuses by the Result of its answer, and whatever it did to the user is taken back.
class Handler {
public:
    // A request about a battle is sent again after a broken link. It has its effect once, and the same answer again.
    enum Effect { eachTime, once };

    template <class Ack, class Req>
    explicit Handler(Ack (*f)(World&, User&, const Req&), Effect effect = eachTime) {
        known<Req>(Session::State::inGame, effect,
                   [f](World& w, Session& s, const Req& r) { return f(w, *s.user, r); });
    }
    // For what concerns the connection itself, from this state on.
    template <class Ack, class Req>
    Handler(Ack (*f)(World&, Session&, const Req&), Session::State least) {
        known<Req>(least, eachTime, f);
    }

    struct Outcome {
        std::vector<Message> answer;
        bool refused;
    };
    struct Entry {
        Session::State least;
        Effect effect;
        std::function<Outcome(World&, Session&, std::string_view body)> run;
    };

private:
    static void add(PACKET request, Entry entry);

    template <class Req, class F>
    static void known(Session::State least, Effect effect, F f) {
        add(packetOf<Req>, {least, effect, [f](World& world, Session& session, std::string_view body) {
                                const auto ack = f(world, session, decode<Req>(body));
                                return Outcome{messages(ack), ack.Result != 0};
                            }});
    }
    template <class Ack>
    static std::vector<Message> messages(const Ack& ack) {
        return {Message::of(ack)};
    }
    static std::vector<Message> messages(const C2G_USER_DATA_ACK& data) { return partsOf(data); }
};

}
