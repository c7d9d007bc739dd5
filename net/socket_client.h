#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

// A connection to a server, with a thread of its own. Events are queued until the main thread fetches them by next().
class SocketClient {
public:
    struct Event {
        enum Kind { Connected, Message, Closed } kind;
        std::string bytes;  // the message; for Closed, the reason
    };

    explicit SocketClient(std::string endMarker);  // ends each message from the server
    ~SocketClient();

    // Closes the previous connection and drops its events. Tries each address of the host.
    void connect(const std::string& host, int port);
    void send(std::string bytes);  // sends all bytes in order; does nothing while there is no connection
    void close();                  // takes effect at once: no event follows
    // Removes and returns the first event for which `mustWait` is false; empty if there is none.
    std::optional<Event> next(bool (*mustWait)(const Event&) = [](const Event&) { return false; });
    bool connected() const { return connected_; }  // according to the events fetched so far

    // For tests that run client and server in step: all connections so far, with their port on this side.
    struct Traffic {
        int port = 0;
        std::uint64_t sent = 0, received = 0;  // in bytes; `received` is updated after the messages are queued
        bool closed = false;
        bool operator==(const Traffic&) const = default;
    };
    std::vector<Traffic> traffic() const;
    bool busy() const;  // a look-up, a connect, a write or a close is under way

private:
    struct Shared;
    struct Connection;
    const std::unique_ptr<Shared> shared;
    std::shared_ptr<Connection> connection;
    bool connected_ = false;
};
