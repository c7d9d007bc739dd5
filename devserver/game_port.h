#pragma once
#include <asio.hpp>
#include <list>
#include <optional>

#include "devserver/world.h"

namespace Server {

// Something that goes wrong on purpose, once: with the next message of this id, in either direction.
struct Fault {
    enum Kind { drop, cutBefore, cutAfter, delay, split, damage, refuse } kind;
    std::optional<PACKET> id;  // none: the next answer, whatever it is
    double amount = 0;         // seconds of a delay; bytes before a split; the code of a refusal
};

// The TCP port of the game, and its connections. It lives on the loop's thread.
class GamePort {
public:
    // In step, requests wait for run(); else they are handled as they come.
    GamePort(asio::io_context& io, World& world, int port, bool inStep);
    ~GamePort();
    int port() const { return address.port(); }

    // Handles what has arrived, and writes what is due after so many seconds since the start.
    void run(double seconds);

    std::vector<Fault> faults;
    double late = 0;  // all that it sends, by so many seconds
    void cutAll();
    void listen(bool on);  // off: a connect is refused

    // In step: every connection so far, by the port at its other end.
    struct Traffic {
        std::uint64_t read = 0, written = 0;
        bool left = false, closed = false;  // by the game; by the server
    };
    std::map<int, Traffic> traffic;

private:
    struct Link;
    void accept();
    void acceptLater();
    void read(const std::shared_ptr<Link>& link);
    void take(Link& link);
    void giveUp(Link& link, const char* why);
    void post(Link& link, const Message& message);
    void flush(const std::shared_ptr<Link>& link);
    void write(const std::shared_ptr<Link>& link);
    std::optional<Fault> faultFor(PACKET id, bool request);

    World& world;
    const bool inStep;
    asio::ip::tcp::endpoint address;
    asio::ip::tcp::acceptor acceptor;
    asio::steady_timer nextAccept;  // after an error
    std::list<std::shared_ptr<Link>> links;
    double now = 0;
};

}
