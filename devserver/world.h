#pragma once
#include <array>
#include <functional>
#include <set>

#include "devserver/dice.h"
#include "devserver/state.h"
#include "devserver/user.h"
#include "protocol/codec.h"
#include "protocol/errors.h"
#include "protocol/packet.h"

// The stand-in for the game's servers.
namespace Server {

struct Message {
    PACKET id{};
    std::string body;

    template <class Record>
    static Message of(const Record& record) {
        return {packetOf<Record>, encode(record)};
    }
    bool operator==(const Message&) const = default;
};

// Ends a request: all that it did is taken back, and its answer carries the code. Each code that the server sends has
// its words in content/tables/server_err.txt.
struct Refusal : std::runtime_error {
    explicit Refusal(ERR_CODE why) : runtime_error(nameOf(why)), why(why) {}
    ERR_CODE why;
};
inline void require(bool holds, ERR_CODE otherwise) {
    if (!holds) throw Refusal(otherwise);
}
template <class T>
T& require(T* found, ERR_CODE otherwise) {
    return found ? *found : throw Refusal(otherwise);
}

// What the server knows of one connection.
struct Session {
    enum class State { connected, loggedIn, inGame };
    Key account = 0, user = 0;
    bool loaded = false;          // it has had the user's data, and hears what changes
    int channel = 0;              // of the chat; 0: none
    int linesLately = 0;          // there; each second one is forgotten
    std::vector<Message> outbox;  // still to be written
    std::size_t answerAt = 0;     // the place there of the answer that is under way
    bool over = false;            // the link closes behind the outbox

    int pings = 0, pongs = 0;  // heartbeats sent and answered
    struct Repeats {           // see repeats.h
        std::vector<Message> requests;
        int lastPing = 0;
    };
    std::optional<Repeats> repeats;

    State state() const { return user ? State::inGame : account ? State::loggedIn : State::connected; }
    template <class Record>
    void send(const Record& record) {
        outbox.push_back(Message::of(record));
    }
    void ping() {
        ++pings;
        send(C2G_SERVER_HEARTBEAT_REQ{.Ping = 1});
    }
};

class World {
public:
    // Reads what was saved; without a file nothing is. A row that is damaged is logged and left as it is.
    World(DateTime now, std::uint64_t seed, const std::filesystem::path& file = {});

    DateTime now;
    Dice dice;
    State state;
    std::vector<Session*> sessions;
    std::string newPlayer;   // what a new player starts with: see players.h
    std::set<Key> cheaters;  // users who may cheat until this server ends: see Program::letCheat

    std::vector<SInGameEvent> events;
    C2G_PROCESS_EVENT_ACK eventsOfToday() const;
    const SInGameEvent* event(EVENT_TYPE type) const;  // that runs now
    float factor(EVENT_TYPE type) const { return event(type) ? event(type)->value : 1; }

    // Whatever changes anything runs in here. When the work returns, the Changed hooks run, then `last`, and all is
    // saved. When anything throws, nothing has happened and nobody has been told.
    void transact(const std::function<void()>& work, const std::function<void()>& last = {});

    // To look at…
    const std::map<Key, Account>& accounts() const;
    const std::map<Key, User>& users() const;
    const User* findUser(Key pk) const;
    // …and to change. One that doesn't exist refuses the request.
    Account& account(Key pk);
    User& user(Key pk);

    Key nextPk();  // of anything that has one
    Account& newAccount();
    User& newUser(Account& account, const std::string& nickname, const std::string& seed);
    void remove(const Account& account);

    void setTime(DateTime time);  // a new day begins for the world, and for all who play
    void beginDay(User& user);    // unless it has

    // Tells a user something unasked: behind the answer that is under way, or before it. Who is away hears nothing.
    template <class Record>
    void tell(const User& user, const Record& record) {
        if (auto* session = sessionOf(user)) session->send(record);
    }
    template <class Record>
    void tellFirst(const User& user, const Record& record) {
        if (auto* session = sessionOf(user))
            session->outbox.insert(session->outbox.begin() + session->answerAt++, Message::of(record));
    }

private:
    Session* sessionOf(const User& user) const;
    void followChanges();
    void beginDays();

    DateTime today;         // as setTime saw it last
    std::string lastFault;  // of the last second
};

}
