#pragma once
#include <array>
#include <map>
#include <random>
#include <string>
#include <vector>

#include "protocol/codec.h"
#include "protocol/packet.h"
#include "protocol/records.h"

// The stand-in for the game's servers. It keeps its files in the save folder.
namespace Server {

inline constexpr std::array gameVersion{0, 4, 2};  // the one that may play

struct Message {
    PACKET id{};
    std::string body;

    template <class Record>
    static Message of(const Record& record) {
        return {packetOf<Record>, encode(record)};
    }
};

struct Account {
    std::int64_t pk = 0;
    std::string id;  // all that a login needs: never for a log
    std::int8_t accessType = 0;
    std::string linkedId;  // of another service that logs in too
    bool hasEmail = false;
    std::int64_t user_pk = 0;  // 0: no nickname was chosen yet
};

struct User {
    C2G_USER_DATA_ACK data;  // all that the game loads at a login
    C2G_CLIENT_OPEN_FLAGS flags;
    SAttendance attendance;

    // The last request about a battle, and what it was told. A game that lost its link asks again.
    Message lastRequest, lastAnswer;

    std::int64_t pk() const { return data.UserData.user_pk; }
};

// What the server knows of one connection.
struct Session {
    enum class State { connected, loggedIn, inGame };
    Account* account = nullptr;
    User* user = nullptr;
    int channel = 0;              // of the chat; 0: none
    std::vector<Message> outbox;  // still to be written
    bool over = false;            // the link closes behind the outbox

    State state() const { return user ? State::inGame : account ? State::loggedIn : State::connected; }
    template <class Record>
    void send(const Record& record) {
        outbox.push_back(Message::of(record));
    }
};

class World {
public:
    // Reads what was saved. A file that is damaged is logged and left as it is.
    World(DateTime now, std::uint64_t seed);

    DateTime now;
    std::mt19937_64 random;
    std::string newPlayer;  // what a new player starts with: see players.h
    std::vector<SInGameEvent> events;
    C2G_PROCESS_EVENT_ACK eventsOfToday() const;

    std::map<std::int64_t, Account> accounts;
    std::map<std::int64_t, User> users;
    std::vector<Session*> sessions;

    std::int64_t nextPk() { return ++lastPk; }  // of anything that has one
    Account& newAccount();
    User& newUser(Account& account, const std::string& nickname, const std::string& seed);
    void remove(const Account& account);

    // Each is written whole or not at all; throws when not.
    void save(const Account& account);
    void save(const User& user);

    void setTime(DateTime time);  // at midnight, a new day begins for all who play
    void attend(User& user);      // counts today, once, and tells the user

    // Tells a user something unasked, behind the answer that is under way. Who is away hears nothing.
    template <class Record>
    void Notice(const User& user, const Record& record) {
        for (auto* session : sessions)
            if (session->user == &user) session->send(record);
    }

private:
    void write(const std::string& file, const std::string& bytes);

    std::int64_t lastPk = 0;
    std::map<std::string, std::size_t> written;  // a hash of each file, so that none is written in vain
};

}
