#include "socket_client.h"

#include <array>
#include <asio.hpp>
#include <deque>
#include <mutex>
#include <thread>

#include "net/frames.h"

using asio::ip::tcp;
using Error = asio::error_code;

struct SocketClient::Shared {
    explicit Shared(std::string marker) : marker(std::move(marker)) {}

    const std::string marker;
    asio::io_context io{1};
    asio::executor_work_guard<asio::io_context::executor_type> work = asio::make_work_guard(io);
    std::thread thread;

    std::mutex guard;  // protects all members below
    std::deque<Event> events;
    std::size_t queuedBytes = 0;  // bytes of memory that `events` takes
    std::vector<Traffic> traffic;
    std::size_t current = 0;    // number of the connection whose events count; 0: none
    int pendingOperations = 0;  // connects, writes and closes that aren't finished
};

// Used only on the I/O thread. Its handlers keep it alive.
struct SocketClient::Connection : std::enable_shared_from_this<Connection> {
    Connection(Shared& shared, std::size_t number) : shared(shared), number(number) {}

    Shared& shared;
    const std::size_t number;
    tcp::resolver resolver{shared.io};
    tcp::socket socket{shared.io};
    Frames frames{shared.marker};
    std::array<char, 16384> in;
    std::deque<std::string> out;
    bool ended = false;

    template <class F>
    void update(F change) {
        std::lock_guard lock(shared.guard);
        change(shared.traffic[number - 1]);
    }
    void addEvent(Event::Kind kind, std::string bytes = {}) {
        std::lock_guard lock(shared.guard);
        if (number != shared.current) return;
        shared.queuedBytes += sizeof(Event) + bytes.size();
        shared.events.push_back({kind, std::move(bytes)});
    }
    bool isFlooded() {
        std::lock_guard lock(shared.guard);
        return shared.queuedBytes > 4 * Frames::maxBodySize;
    }

    void connect(const std::string& host, int port) {
        resolver.async_resolve(host, std::to_string(port),
                               [self = shared_from_this()](Error error, const tcp::resolver::results_type& found) {
                                   if (error || self->ended) return self->connected(error);
                                   asio::async_connect(self->socket, found, [self](Error error, const tcp::endpoint&) {
                                       self->connected(error);
                                   });
                               });
    }
    void connected(Error error) {
        if (error || ended) {
            end(error.message());
        } else {
            Error ignored;
            socket.set_option(tcp::no_delay(true), ignored);
            const auto port = socket.local_endpoint(ignored).port();
            update([&](Traffic& traffic) { traffic.port = port; });
            addEvent(Event::Connected);
            read();
        }
        update([&](Traffic&) { --shared.pendingOperations; });
    }

    void read() {
        socket.async_read_some(asio::buffer(in), [self = shared_from_this()](Error error, std::size_t count) {
            if (error) return self->end(error == asio::error::eof ? "by the server" : error.message());
            self->received({self->in.data(), count});
        });
    }
    void received(std::string_view bytes) {
        frames.add(bytes);
        while (auto message = frames.next()) addEvent(Event::Message, std::move(*message));
        if (!frames.fault().empty()) end("damaged data: " + frames.fault());
        if (isFlooded()) end("the server sends more than the game can take");
        update([&](Traffic& traffic) { traffic.received += bytes.size(); });
        if (!ended) read();
    }

    void send(std::string bytes) {
        out.push_back(std::move(bytes));
        if (out.size() == 1) write();
    }
    void write() {
        asio::async_write(socket, asio::buffer(out.front()),
                          [self = shared_from_this()](Error error, std::size_t count) { self->written(error, count); });
    }
    void written(Error error, std::size_t count) {
        if (error) end(error.message());
        const auto done = error ? out.size() : 1;
        out.erase(out.begin(), out.begin() + done);
        update([&](Traffic& traffic) {
            traffic.sent += count;
            shared.pendingOperations -= done;
        });
        if (!out.empty()) write();
    }

    void end(const std::string& why) {
        if (std::exchange(ended, true)) return;
        addEvent(Event::Closed, why);
        resolver.cancel();
        Error ignored;
        socket.close(ignored);
        update([](Traffic& traffic) { traffic.closed = true; });
    }
};

SocketClient::SocketClient(std::string endMarker) : shared(new Shared(std::move(endMarker))) {}

SocketClient::~SocketClient() {
    close();
    shared->io.stop();
    if (shared->thread.joinable()) shared->thread.join();
}

void SocketClient::connect(const std::string& host, int port) {
    close();
    if (!shared->thread.joinable()) shared->thread = std::thread([&io = shared->io] { io.run(); });
    std::size_t number;
    {
        std::lock_guard lock(shared->guard);
        shared->traffic.emplace_back();
        shared->current = number = shared->traffic.size();
        ++shared->pendingOperations;
    }
    connection = std::make_shared<Connection>(*shared, number);
    asio::post(shared->io, [to = connection, host, port] { to->connect(host, port); });
}

void SocketClient::send(std::string bytes) {
    if (!connected_) return;
    {
        std::lock_guard lock(shared->guard);
        ++shared->pendingOperations;
    }
    asio::post(shared->io, [to = connection, bytes = std::move(bytes)]() mutable { to->send(std::move(bytes)); });
}

void SocketClient::close() {
    connected_ = false;
    if (!connection) return;
    {
        std::lock_guard lock(shared->guard);
        shared->current = 0;
        shared->events.clear();
        shared->queuedBytes = 0;
        ++shared->pendingOperations;
    }
    asio::post(shared->io, [gone = std::move(connection)] {
        gone->end({});
        gone->update([&](Traffic&) { --gone->shared.pendingOperations; });
    });
}

std::optional<SocketClient::Event> SocketClient::next(bool (*mustWait)(const Event&)) {
    std::lock_guard lock(shared->guard);
    const auto found = std::ranges::find_if_not(shared->events, mustWait);
    if (found == shared->events.end()) return {};
    auto event = std::move(*found);
    shared->events.erase(found);
    shared->queuedBytes -= sizeof(Event) + event.bytes.size();
    if (event.kind != Event::Message) connected_ = event.kind == Event::Connected;
    return event;
}

std::vector<SocketClient::Traffic> SocketClient::traffic() const {
    std::lock_guard lock(shared->guard);
    return shared->traffic;
}

bool SocketClient::busy() const {
    std::lock_guard lock(shared->guard);
    return shared->pendingOperations > 0;
}
