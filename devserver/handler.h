#pragma once
#include "devserver/deeds.h"
#include "devserver/goods.h"
#include "devserver/hooks.h"
#include "devserver/mail.h"
#include "devserver/players.h"

namespace Server {

// Answers a request, into the session's outbox. What changed is saved before the answer leaves.
void handle(World& world, Session& session, const Message& request);
// The answer to a request that is turned down.
std::vector<Message> refusal(PACKET request, ERR_CODE why);

// What one kind of request does. It stands in the file of its family, below handlers/, and reads like its rule:
//
// C2G_REVIEW_ACK review(World& world, User& user, const C2G_REVIEW_REQ&) {
//     require(!user.own().review, ERR_TRDATA_REWARD_ALREADYGET);
//     user.own().review = 1;
//     return {.Cash = grant(world, user, {Goods::crystals, 50}).total};
// }
// const Handler reviewed{review};
//
// It is one transaction. A Refusal, or a Result in the answer, takes back all that it did to anybody. One that returns
// an empty std::optional stays silent.
class Handler {
public:
    template <class Ack, class Req>
    Handler(Ack (*f)(World&, User&, const Req&)) {
        add<Req>(Session::State::inGame, [f](World& w, Session& s, const Req& r) { return f(w, w.user(s.user), r); });
    }
    // For what concerns the connection itself, from this state on.
    template <class Ack, class Req>
    Handler(Ack (*f)(World&, Session&, const Req&), Session::State least) {
        add<Req>(least, f);
    }

    struct Outcome {
        std::vector<Message> answer;
        bool refused = false;
    };
    struct Entry {
        Session::State least;
        std::function<Outcome(World&, Session&, std::string_view body)> run;
    };

private:
    static void add(PACKET request, Entry entry);

    template <class Req, class F>
    static void add(Session::State least, F f) {
        add(packetOf<Req>, {least, [f](World& world, Session& session, std::string_view body) {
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
