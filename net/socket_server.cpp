#include "socket_server.h"

#include <array>
#include <asio.hpp>
#include <atomic>
#include <deque>
#include <mutex>
#include <thread>

#include "net/frames.h"

using asio::ip::tcp;
using Error = asio::error_code;

struct DefaultAsyncSocketServer::Listener {
    Listener(DefaultAsyncSocketServer& server, int port, std::chrono::milliseconds sweepEvery)
        : server(server), port(port), sweepEvery(sweepEvery) {}

    DefaultAsyncSocketServer& server;
    std::atomic<int> port;
    const std::chrono::milliseconds sweepEvery;
    std::string marker;  // empty: bytes are passed on as they arrive
    std::atomic<bool> isRunning = false, closed = false;

    asio::io_context io{1};
    tcp::acceptor acceptor{io};
    asio::steady_timer serverTimer{io};
    std::thread thread;

    std::mutex guard;
    std::vector<ClientPtr> clients;  // protected by `guard`

    template <class Test>
    std::size_t remove(Test which) {
        const std::lock_guard lock(guard);
        return std::erase_if(clients, which);
    }

    void BeginAccept();

    void sweep() {
        serverTimer.expires_after(sweepEvery);
        serverTimer.async_wait([this](Error error) {
            if (error) return;
            if (remove([](auto& client) { return !client->IsConnected(); }) && server.OnClientError)
                server.OnClientError(nullptr, "");
            sweep();
        });
    }
};

// Used only on the server's thread. Its handlers keep it alive.
struct DefaultAsyncSocketServer::Connection : Client, std::enable_shared_from_this<Connection> {
    Connection(Listener& listener, tcp::socket accepted) : listener(listener), socket(std::move(accepted)) {
        Error ignored;
        const auto from = socket.remote_endpoint(ignored);
        id = from.address().to_string() + ":" + std::to_string(from.port());
    }

    Listener& listener;
    DefaultAsyncSocketServer& server = listener.server;
    tcp::socket socket;
    std::string id;
    Frames frames{listener.marker};
    std::array<char, 4096> in;
    std::deque<std::string> out;
    std::atomic<bool> connected = true;

    const std::string& ClientId() const override { return id; }
    bool IsConnected() const override { return connected; }
    void Close() override {
        asio::post(listener.io, [self = shared_from_this()] { self->end({}); });
    }
    void Send(std::string bytes) override {
        asio::post(listener.io, [self = shared_from_this(), bytes = std::move(bytes)] {
            self->out.push_back(bytes);
            if (self->out.size() == 1) self->write();
        });
    }

    template <class Handler, class... What>
    void notify(const Handler& handler, const What&... what) {
        if (handler && listener.isRunning) handler(shared_from_this(), what...);
    }

    void read() {
        socket.async_read_some(asio::buffer(in), [self = shared_from_this()](Error error, std::size_t count) {
            if (error) return self->end(error == asio::error::eof ? "" : error.message());
            self->received({self->in.data(), count});
        });
    }
    void received(const std::string& bytes) {
        if (listener.marker.empty()) {
            notify(server.OnClientReceive, bytes);
            return read();
        }
        frames.add(bytes);
        while (const auto message = frames.next()) notify(server.OnClientReceive, *message);
        frames.fault().empty() ? read() : end(frames.fault());
    }

    void write() {
        asio::async_write(socket, asio::buffer(out.front()),
                          [self = shared_from_this()](Error error, std::size_t count) {
                              if (error) {
                                  self->out.clear();
                                  return self->end(error.message());
                              }
                              self->out.pop_front();
                              self->notify(self->server.OnClientSend, count);
                              if (!self->out.empty()) self->write();
                          });
    }

    // If a handler is called, the connection is removed from the list of clients first. Otherwise, sweep() removes it.
    void end(const std::string& fault) {
        if (!connected.exchange(false)) return;
        Error ignored;
        socket.close(ignored);
        if (server.OnClientClose || (!fault.empty() && server.OnClientError))
            listener.remove([this](auto& client) { return client.get() == this; });
        if (!fault.empty()) notify(server.OnClientError, fault);
        notify(server.OnClientClose);
    }
};

void DefaultAsyncSocketServer::Listener::BeginAccept() {
    acceptor.async_accept([this](Error error, tcp::socket socket) {
        if (!isRunning) return;
        if (error) return server.OnError ? server.OnError(error.message()) : void();
        const auto client = std::make_shared<Connection>(*this, std::move(socket));
        {
            const std::lock_guard lock(guard);
            clients.push_back(client);
        }
        client->notify(server.OnAccept);
        client->read();
        BeginAccept();
    });
}

DefaultAsyncSocketServer::DefaultAsyncSocketServer(int port, std::chrono::milliseconds sweepEvery)
    : listener(std::make_unique<Listener>(*this, port, sweepEvery)) {
    listener->sweep();
    listener->thread = std::thread([&io = listener->io] { io.run(); });
}

DefaultAsyncSocketServer::~DefaultAsyncSocketServer() {
    listener->io.stop();
    listener->thread.join();
}

void DefaultAsyncSocketServer::endMessagesWith(std::string marker) { listener->marker = std::move(marker); }
int DefaultAsyncSocketServer::BindingPort() const { return listener->port; }

void DefaultAsyncSocketServer::Listen(const std::string& address) {
    if (listener->closed || listener->isRunning.exchange(true)) return;
    auto& acceptor = listener->acceptor;
    try {
        acceptor.open(tcp::v4());
        acceptor.bind({asio::ip::make_address_v4(address), static_cast<std::uint16_t>(listener->port)});
        acceptor.listen(100);
        listener->port = acceptor.local_endpoint().port();
        asio::post(listener->io, [this] { listener->BeginAccept(); });
    } catch (const std::system_error& fault) {
        asio::post(listener->io, [this, why = std::string(fault.what())] {
            if (OnError) OnError(why);
        });
    }
}

void DefaultAsyncSocketServer::Close() {
    listener->isRunning = false;
    listener->closed = true;
    asio::post(listener->io, [this] {
        Error ignored;
        listener->acceptor.close(ignored);
        for (auto& client : ClientList()) static_cast<Connection&>(*client).end({});
        listener->remove([](auto&) { return true; });
        if (OnClose) OnClose();
    });
}

std::vector<DefaultAsyncSocketServer::ClientPtr> DefaultAsyncSocketServer::ClientList() const {
    const std::lock_guard lock(listener->guard);
    return listener->clients;
}

DefaultAsyncSocketServer::ClientPtr DefaultAsyncSocketServer::GetClient(const std::string& id) const {
    for (auto& client : ClientList())
        if (client->ClientId() == id) return client;
    return nullptr;
}

void DefaultAsyncSocketServer::SendToSpecificClient(const std::string& bytes, const std::string& id) {
    if (const auto client = GetClient(id)) client->Send(bytes);
}

void DefaultAsyncSocketServer::SendToOtherClient(const std::string& bytes, const ClientPtr& self) {
    for (auto& client : ClientList())
        if (client != self) client->Send(bytes);
}
