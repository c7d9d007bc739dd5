#include "devserver/game_port.h"

#include <deque>

#include "devserver/handler.h"
#include "engine/log.h"
#include "protocol/frame.h"

using asio::ip::tcp;
using Error = asio::error_code;

namespace Server {
namespace {
constexpr std::uint32_t maxBodySize = 1 << 16;   // bytes in a request's body; the game's largest has some 8,000
constexpr std::size_t maxUnsentBytes = 8 << 20;  // bytes queued for a game that doesn't read them
constexpr double heartbeatInterval = 10;         // seconds between two heartbeats
constexpr double splitPause = 0.1;               // seconds between the two parts of a message that a test has split
// A connection is closed if the game has sent nothing for this many seconds: longestPause once a player has logged in,
// otherwise longestSilence. A paused game sends nothing either, and would lose its battle with the connection.
constexpr double longestPause = 600, longestSilence = 120;
}

struct GamePort::Link {
    explicit Link(tcp::socket socket) : socket(std::move(socket)) {}

    tcp::socket socket;
    int port = 0;
    Session session;
    Traffic traffic;
    double nextHeartbeat = 0;
    double lastReceived = 0;  // when the game last sent anything

    // Small, so that a game that sends thousands of requests at once doesn't hold up the others for long.
    std::array<char, 256> buffer;
    std::string received;  // not yet handled

    // Data to be sent, in order: a part that isn't due yet holds up those behind it. An empty part closes the
    // connection.
    struct Part {
        double due;
        std::string bytes;
    };
    std::deque<Part> parts;
    bool ending = false;  // an empty part was added to `parts`
    std::deque<std::string> writing;

    std::size_t unsent = 0;  // bytes in `parts` and `writing`

    void queue(double due, std::string bytes) {
        unsent += bytes.size();
        parts.push_back({due, std::move(bytes)});
    }
    void end() {
        if (!std::exchange(ending, true)) parts.push_back({0, {}});
    }
};

GamePort::GamePort(asio::io_context& io, World& world, int port, bool inStep)
    : world(world),
      inStep(inStep),
      address(asio::ip::address_v4::loopback(), static_cast<std::uint16_t>(port)),
      acceptor(io),
      nextAccept(io) {
    listen(true);
}

GamePort::~GamePort() { world.sessions.clear(); }

// Binds the port even if `on` is false, so that no other program can take it meanwhile.
void GamePort::listen(bool on) {
    nextAccept.cancel();
    acceptor.close();
    acceptor.open(address.protocol());
    acceptor.set_option(tcp::acceptor::reuse_address(true));
    asio::error_code error;
    acceptor.bind(address, error);
    if (error)
        throw std::runtime_error(fmt::format("the game port {} can't be used ({}). Choose another one with --game-port",
                                             address.port(), error.message()));
    address = acceptor.local_endpoint();
    if (!on) return;
    acceptor.listen();
    accept();
}

void GamePort::accept() {
    acceptor.async_accept([this](Error error, tcp::socket socket) {
        if (error == asio::error::operation_aborted) return;
        if (error) return acceptLater();
        const auto link = links.emplace_back(std::make_shared<Link>(std::move(socket)));
        link->socket.set_option(tcp::no_delay(true), error);
        link->port = link->socket.remote_endpoint(error).port();
        link->nextHeartbeat = now + heartbeatInterval;
        link->lastReceived = now;
        world.sessions.push_back(&link->session);
        if (inStep) traffic[link->port] = {};
        read(link);
        accept();
    });
}

// Waits before the next accept. With too many open files, each attempt would fail at once.
void GamePort::acceptLater() {
    nextAccept.expires_after(std::chrono::milliseconds(200));
    nextAccept.async_wait([this](Error cancelled) {
        if (!cancelled) accept();
    });
}

// Reads until the game closes the connection, even after the server has closed it: if bytes stayed unread, the system
// would discard what was sent last.
void GamePort::read(const std::shared_ptr<Link>& link) {
    link->socket.async_read_some(asio::buffer(link->buffer), [this, link](Error error, std::size_t count) {
        link->traffic.read += count;
        link->traffic.closedByGame = bool(error);
        link->lastReceived = now;
        if (!link->ending) link->received.append(link->buffer.data(), count);
        if (inStep)
            traffic[link->port] = link->traffic;
        else
            run(now);
        if (!error) read(link);
    });
}

void GamePort::run(double seconds) {
    now = seconds;
    for (auto& link : links) {
        handleRequests(*link);
        if (now >= link->nextHeartbeat) {
            link->session.ping();
            link->nextHeartbeat = now + heartbeatInterval;
        }
    }
    for (auto& link : links) {
        for (auto& message : std::exchange(link->session.outbox, {})) queueMessage(*link, message);
        if (link->session.closing) link->end();
        if (now - link->lastReceived > (link->session.user ? longestPause : longestSilence))
            disconnect(*link, "has sent nothing for minutes");
        flush(link);
        if (link->unsent > maxUnsentBytes) disconnect(*link, "doesn't read what the server sends");
        if (inStep) traffic[link->port] = link->traffic;
        if (link->traffic.closedByGame || link->ending) std::erase(world.sessions, &link->session);
    }
    links.remove_if([](auto& link) { return link->traffic.closedByGame; });
}

bool GamePort::isHoldingMessages() const {
    return std::ranges::any_of(links, [](auto& link) { return !link->parts.empty(); });
}

void GamePort::disconnect(Link& link, const char* why) {
    if (!link.socket.is_open()) return;
    Log::note("a connection is closed, because the game {}", why);
    link.end();
    Error ignored;
    link.socket.close(ignored);
}

void GamePort::cutAll() {
    for (auto& link : links) {
        for (auto& part : std::exchange(link->parts, {})) link->unsent -= part.bytes.size();
        link->ending = false;
        link->end();
    }
}

std::optional<Fault> GamePort::faultFor(PACKET id, bool request) {
    const auto found = std::ranges::find_if(faults, [&](auto& fault) {
        if (fault.id) return *fault.id == id;
        if (fault.kind == Fault::refuse) return request && isAnswered(id);  // only requests with a response
        return !request && id != PACKET::C2G_SERVER_HEARTBEAT_REQ;
    });
    if (found == faults.end()) return {};
    const auto fault = *found;
    faults.erase(found);
    return fault;
}

// Handles the requests that have arrived completely.
void GamePort::handleRequests(Link& link) {
    auto& session = link.session;
    while (link.received.size() >= packetHead && !link.ending && !session.closing) {
        const auto length = static_cast<std::uint32_t>(int32At(link.received, 4));
        if (length > maxBodySize) {
            Log::warning("a connection is closed, because a request announces {} bytes, and {} are allowed", length,
                         maxBodySize);
            session.closing = true;
            return;
        }
        if (link.received.size() < packetHead + length) return;
        const Message request{static_cast<PACKET>(int32At(link.received, 0)), link.received.substr(packetHead, length)};
        link.received.erase(0, packetHead + length);

        const auto fault = faultFor(request.id, true);
        if (!fault) {
            handle(world, session, request);
        } else if (fault->kind == Fault::refuse) {
            for (auto& part : refusal(request.id, static_cast<ERR_CODE>(fault->amount))) session.outbox.push_back(part);
        } else if (fault->kind == Fault::cutBefore) {
            session.closing = true;
        } else if (fault->kind == Fault::cutAfter) {  // it takes effect, but the game gets no response
            const auto outboxSize = session.outbox.size();
            handle(world, session, request);
            session.outbox.resize(outboxSize);
            session.closing = true;
        } else if (fault->kind != Fault::drop) {  // all other faults apply to the response
            faults.push_back({fault->kind, answerOf(request.id), fault->amount});
            handle(world, session, request);
        }
    }
}

void GamePort::queueMessage(Link& link, const Message& message) {
    if (link.ending) return;
    auto bytes = PacketCombine(static_cast<std::int32_t>(message.id), message.body).append(endMarker);
    const auto fault = faultFor(message.id, false);
    if (!fault) return link.queue(now, std::move(bytes));
    switch (fault->kind) {
        case Fault::drop: return;
        case Fault::cutBefore: return link.end();
        case Fault::cutAfter: link.queue(now, bytes); return link.end();
        case Fault::delay: return link.queue(now + fault->amount, bytes);
        case Fault::damage: bytes.back() = '?'; return link.queue(now, bytes);
        case Fault::refuse:
            bytes = encode(C2G_USER_CREATE_ACK{.Result = static_cast<std::uint16_t>(fault->amount)});
            return link.queue(now, PacketCombine(static_cast<std::int32_t>(message.id), bytes).append(endMarker));
        case Fault::split: {
            const auto at = static_cast<std::size_t>(std::clamp(fault->amount, 1.0, double(bytes.size() - 1)));
            link.queue(now, bytes.substr(0, at));
            link.queue(now + splitPause, bytes.substr(at));
        }
    }
}

void GamePort::flush(const std::shared_ptr<Link>& link) {
    for (auto& parts = link->parts; !parts.empty() && parts.front().due + delay <= now; parts.pop_front()) {
        link->traffic.written += parts.front().bytes.size();
        link->traffic.closedByServer |= parts.front().bytes.empty();
        link->writing.push_back(std::move(parts.front().bytes));
        if (link->writing.size() == 1) write(link);
    }
}

void GamePort::write(const std::shared_ptr<Link>& link) {
    if (Error ignored; link->writing.front().empty())
        return void(link->socket.shutdown(tcp::socket::shutdown_send, ignored));
    asio::async_write(link->socket, asio::buffer(link->writing.front()), [this, link](Error error, std::size_t) {
        if (error) return;  // read() notices the end too
        link->unsent -= link->writing.front().size();
        link->writing.pop_front();
        if (!link->writing.empty()) write(link);
    });
}

}
