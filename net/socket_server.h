#pragma once
#include <chrono>
#include <functional>
#include <memory>
#include <string>
#include <vector>

// Not used by the game, nor by the stand-in server.

// Listens on a TCP port, with its own thread.
class DefaultAsyncSocketServer {
public:
    // Can be used from any thread while the server exists.
    class Client {
    public:
        virtual ~Client() = default;
        virtual const std::string& ClientId() const = 0;  // "127.0.0.1:40123"
        virtual bool IsConnected() const = 0;
        virtual void Send(std::string bytes) = 0;
        virtual void Close() = 0;
    };
    using ClientPtr = std::shared_ptr<Client>;

    // Set these before Listen(). They are called on the server's thread.
    std::function<void(const ClientPtr&)> OnAccept, OnClientClose;
    std::function<void(const std::string& why)> OnError;  // no more clients are accepted
    std::function<void()> OnClose;
    std::function<void(const ClientPtr&, const std::string& bytes)> OnClientReceive;
    std::function<void(const ClientPtr&, std::size_t count)> OnClientSend;
    // The client is null if closed connections were removed from the list.
    std::function<void(const ClientPtr&, const std::string& why)> OnClientError;

    // Port 0 means any free port. Closed connections are removed from the list of clients every `sweepEvery`.
    explicit DefaultAsyncSocketServer(int port, std::chrono::milliseconds sweepEvery = std::chrono::seconds(10));
    virtual ~DefaultAsyncSocketServer();

    void Listen(const std::string& address = "0.0.0.0");
    void Close();  // the server can't listen again
    int BindingPort() const;

    std::vector<ClientPtr> ClientList() const;
    ClientPtr GetClient(const std::string& id) const;  // null when there is none
    void SendToAllClient(const std::string& bytes) { SendToOtherClient(bytes, nullptr); }
    void SendToSpecificClient(const std::string& bytes, const std::string& id);
    void SendToOtherClient(const std::string& bytes, const ClientPtr& self);

protected:
    void endMessagesWith(std::string marker);

private:
    struct Listener;
    struct Connection;
    const std::unique_ptr<Listener> listener;
};

// The same, for clients whose messages end with a marker. OnClientReceive gets each whole message without the marker.
class AdvancedAsyncSocketServer : public DefaultAsyncSocketServer {
public:
    AdvancedAsyncSocketServer(int port, std::string endPacket) : DefaultAsyncSocketServer(port) {
        endMessagesWith(std::move(endPacket));
    }
};
