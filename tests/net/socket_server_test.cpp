#include "net/socket_server.h"

#include <gtest/gtest.h>

#include <atomic>
#include <thread>

#include "net/socket_client.h"
#include "protocol/frame.h"

using namespace std::chrono_literals;

namespace {
template <class Test>
bool waitFor(Test holds) {
    for (const auto end = std::chrono::steady_clock::now() + 20s; std::chrono::steady_clock::now() < end;) {
        if (holds()) return true;
        std::this_thread::sleep_for(1ms);
    }
    return false;
}

std::string awaitEvent(SocketClient& client, SocketClient::Event::Kind kind) {
    std::optional<SocketClient::Event> event;
    EXPECT_TRUE(waitFor([&] { return (event = client.next()).has_value(); }) && event->kind == kind);
    return event ? event->bytes : "";
}
}

TEST(SocketServer, PassesMessagesOnToOtherClients) {
    AdvancedAsyncSocketServer server(0, "|end");
    server.OnClientReceive = [&](auto& from, auto& bytes) { server.SendToOtherClient(bytes + "|end", from); };
    server.Listen("127.0.0.1");
    SocketClient first("|end"), second("|end");
    for (auto* client : {&first, &second}) {
        client->connect("127.0.0.1", server.BindingPort());
        awaitEvent(*client, SocketClient::Event::Connected);
    }
    ASSERT_TRUE(waitFor([&] { return server.ClientList().size() == 2; }));

    const auto message = PacketCombine(7, "hello");
    first.send(message.substr(0, 10));
    first.send(message.substr(10) + "|end");
    EXPECT_EQ(awaitEvent(second, SocketClient::Event::Message), message);
    server.Close();
    awaitEvent(first, SocketClient::Event::Closed);  // it hasn't got its own message
}

TEST(SocketServer, TheSweepRemovesDeadClients) {
    std::atomic<bool> swept = false;
    DefaultAsyncSocketServer server(0, 20ms);
    server.OnClientError = [&](auto& client, auto&) { swept = !client; };
    server.Listen("127.0.0.1");
    SocketClient client("|end");
    client.connect("127.0.0.1", server.BindingPort());
    awaitEvent(client, SocketClient::Event::Connected);
    client.close();
    EXPECT_TRUE(waitFor([&] { return swept.load(); }));
    EXPECT_TRUE(server.ClientList().empty());
}
