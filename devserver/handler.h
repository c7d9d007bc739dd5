#pragma once
#include "devserver/deeds.h"
#include "devserver/goods.h"
#include "devserver/hooks.h"
#include "devserver/mail.h"
#include "devserver/players.h"

namespace Server {

// Handles a request, and appends the response to the session's outbox. By then all changes are saved.
void handle(World& world, Session& session, const Message& request);
// Returns the response that refuses a request.
std::vector<Message> refusal(PACKET request, ERR_CODE code);

// Handles one kind of request. Handlers are grouped into files below handlers/, and read like the rules of the game:
//
// C2G_REVIEW_ACK review(World& world, User& user, const C2G_REVIEW_REQ&) {
//     require(!user.own().review, ERR_TRDATA_REWARD_ALREADYGET);
//     user.own().review = 1;
//     return {.Cash = grant(world, user, {Goods::crystals, 50}).total};
// }
// const Handler reviewed{review};
//
// Each request is one transaction. If the handler throws a Refusal, or returns a Result other than 0, everything that
// it has changed is rolled back. If it returns an empty std::optional, no response is sent.
class Handler {
public:
    template <class Ack, class Req>
    Handler(Ack (*f)(World&, User&, const Req&)) {
        add<Req>(Session::State::inGame, [f](World& w, Session& s, const Req& r) { return f(w, w.user(s.user), r); });
    }
    // For requests that need the session, such as chat messages, or that may come before a player is in the game, such
    // as the login. They are refused before the session has reached the state `minState`.
    template <class Ack, class Req>
    Handler(Ack (*f)(World&, Session&, const Req&), Session::State minState) {
        add<Req>(minState, f);
    }

    struct Outcome {
        std::vector<Message> answer;
        bool refused = false;
    };
    struct Entry {
        Session::State minState;
        std::function<Outcome(World&, Session&, std::string_view body)> run;
    };

private:
    static void add(PACKET request, Entry entry);

    template <class Req, class F>
    static void add(Session::State minState, F f) {
        add(packetOf<Req>, {minState, [f](World& world, Session& session, std::string_view body) {
                                return outcome(f(world, session, decode<Req>(body)));
                            }});
    }
    template <class Ack>
    static Outcome outcome(const Ack& ack) {
        return {{Message::of(ack)}, ack.Result != 0};
    }
    template <class Ack>
    static Outcome outcome(const std::optional<Ack>& ack) {
        return ack ? outcome(*ack) : Outcome{};
    }
    static Outcome outcome(const C2G_USER_DATA_ACK& data) { return {partsOf(data), data.Result != 0}; }
};

}
