#pragma once
#include <asio.hpp>
#include <list>
#include <optional>

#include "devserver/world.h"

namespace Server {

// A fault that tests cause on purpose. It happens once, to the next message with this id, in either direction.
struct Fault {
    enum Kind { drop, cutBefore, cutAfter, delay, split, damage, refuse } kind;
    std::optional<PACKET> id;  // nullopt: the next message to the game; for `refuse`, the next request
    double amount = 0;         // delay: seconds; split: bytes in the first part; refuse: the error code
};

// The game's TCP port and its connections. Everything here runs on the thread of `io`.
class GamePort {
public:
    // If `inStep`, requests wait for the next run(). Otherwise they are handled as they arrive.
    GamePort(asio::io_context& io, World& world, int port, bool inStep);
    ~GamePort();
    int port() const { return address.port(); }

    // Handles the requests that have arrived, and sends what is due. `seconds` is the time since the server started.
    void run(double seconds);

    std::vector<Fault> faults;
    double delay = 0;                // seconds by which everything that is sent is delayed
    bool isHoldingMessages() const;  // because of a delay
    void cutAll();
    void listen(bool on);  // off: new connections are refused

    // Filled only if `inStep`: all connections so far. The key is the port number at the game's end of the connection.
    struct Traffic {
        std::uint64_t read = 0, written = 0;  // bytes
        bool closedByGame = false, closedByServer = false;
    };
    std::map<int, Traffic> traffic;

private:
    struct Link;
    void accept();
    void acceptLater();
    void read(const std::shared_ptr<Link>& link);
    void handleRequests(Link& link);
    void disconnect(Link& link, const char* why);
    void queueMessage(Link& link, const Message& message);
    void flush(const std::shared_ptr<Link>& link);
    void write(const std::shared_ptr<Link>& link);
    std::optional<Fault> faultFor(PACKET id, bool request);

    World& world;
    const bool inStep;
    asio::ip::tcp::endpoint address;
    asio::ip::tcp::acceptor acceptor;
    asio::steady_timer nextAccept;  // retries after a failed accept
    std::list<std::shared_ptr<Link>> links;
    double now = 0;
};

}
