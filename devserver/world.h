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

// The stand-in game server.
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

// Thrown to refuse a request: everything that the request has changed is rolled back, and the response carries the
// error code. Each code needs a text for the player in content/tables/server_err.txt or net/error_popup.cpp.
struct Refusal : std::runtime_error {
    explicit Refusal(ERR_CODE code) : runtime_error(nameOf(code)), code(code) {}
    ERR_CODE code;
};
inline void require(bool holds, ERR_CODE otherwise) {
    if (!holds) throw Refusal(otherwise);
}
template <class T>
T& require(T* found, ERR_CODE otherwise) {
    return found ? *found : throw Refusal(otherwise);
}

// The server's state for one connection.
struct Session {
    enum class State { connected, loggedIn, inGame };
    Key account = 0, user = 0;
    bool loaded = false;            // the game has loaded the user's data, and is told of changes
    int channel = 0;                // chat channel; 0: none
    int recentLines = 0;            // chat lines sent recently; falls by one each second
    std::vector<Message> outbox;    // messages still to be sent
    std::size_t responseIndex = 0;  // index in `outbox` where the response to the current request goes
    bool closing = false;           // the connection closes once the outbox is sent

    int pings = 0, pongs = 0;           // heartbeats sent and answered
    struct Repeats {                    // see repeats.h
        std::vector<Message> requests;  // handled before the login; the game may repeat them
        int endPing = 0;                // number of the heartbeat after which nothing is a repeat; 0: not sent yet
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

// All players and everything else that the server saves, with the clock and the sessions of the connected games. Only
// one thread uses it.
class World {
public:
    // Reads the saved state. Without a file, nothing is saved. A damaged row is logged, and left unchanged in the file.
    World(DateTime now, std::uint64_t seed, const std::filesystem::path& file = {});

    DateTime now;
    Dice dice;
    State state;
    std::vector<Session*> sessions;
    std::string newPlayerPreset;  // the preset for new players: see players.h
    std::set<Key> cheaters;       // users who may cheat until the server ends: see Program::allowCheats

    std::vector<SInGameEvent> events;
    C2G_PROCESS_EVENT_ACK eventsOfToday() const;
    const SInGameEvent* event(EVENT_TYPE type) const;  // the current event of this type; null: none
    float factor(EVENT_TYPE type) const { return event(type) ? event(type)->value : 1; }

    // Runs `work` as a transaction. All changes to saved state must happen in one. After `work`, the Changed hooks run,
    // then `beforeCommit`, and everything is saved. If anything throws, all changes are rolled back, and no messages
    // are sent.
    void transact(const std::function<void()>& work, const std::function<void()>& beforeCommit = {});

    // For reading:
    const std::map<Key, Account>& accounts() const;
    const std::map<Key, User>& users() const;
    const User* findUser(Key pk) const;
    // For changes, within a transaction. They refuse the request if there is no such entry.
    Account& account(Key pk);
    User& user(Key pk);

    Key nextPk();  // a new key for anything that needs one
    Account& newAccount();
    User& newUser(Account& account, const std::string& nickname, const std::string& preset);
    void remove(const Account& account);

    void setTime(DateTime time);  // runs EachSecond when a second has passed, and begins a new day at midnight
    void beginDay(User& user);    // does nothing if it has begun already

    // Sends a user a message that isn't the response to their request: send() after the current response,
    // sendBeforeResponse() before it. Does nothing if the user is offline.
    template <class Record>
    void send(const User& user, const Record& record) {
        if (auto* session = sessionOf(user)) session->send(record);
    }
    template <class Record>
    void sendBeforeResponse(const User& user, const Record& record) {
        if (auto* session = sessionOf(user))
            session->outbox.insert(session->outbox.begin() + session->responseIndex++, Message::of(record));
    }

private:
    Session* sessionOf(const User& user) const;
    void runChangedHooks();
    void beginDays();

    DateTime lastTime;      // the time of the last setTime()
    std::string lastFault;  // the error of the last EachSecond hooks, so that it is logged only once
};

}
