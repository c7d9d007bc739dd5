#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

// A connection to a server, on a thread of its own. What happens to it waits here, in order, until the main thread
// asks.
class SocketClient {
public:
    struct Event {
        enum Kind { Connected, Message, Closed } kind;
        std::string bytes;  // the message; of a closed connection, why
    };

    explicit SocketClient(std::string endMarker);  // of each message that the server sends
    ~SocketClient();

    // Gives up the connection before, with all that still waits of it. Tries each address of the host.
    void connect(const std::string& host, int port);
    void send(std::string bytes);  // in turn, to the last byte; nothing while there is no connection
    void close();                  // at once: no event follows
    // The first that needn't wait. One that does keeps its place, and goes with its connection.
    std::optional<Event> next(bool (*waits)(const Event&) = [](const Event&) { return false; });
    bool connected() const { return connected_; }  // as far as the events asked for tell

    // For a test that runs client and server in step: every connection so far, by its port on this side.
    struct Traffic {
        int port = 0;
        std::uint64_t sent = 0, received = 0;  // bytes; received ones wait as events, or have been asked for
        bool closed = false;
        bool operator==(const Traffic&) const = default;
    };
    std::vector<Traffic> traffic() const;
    bool busy() const;  // a look-up, a connect, a write or a close is under way

private:
    struct Shared;
    struct Connection;
    const std::unique_ptr<Shared> shared;
    std::shared_ptr<Connection> now;
    bool connected_ = false;
};
