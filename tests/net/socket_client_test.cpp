#include "net/socket_client.h"

#include <gtest/gtest.h>

#include <asio.hpp>
#include <thread>

#include "net/frames.h"
#include "protocol/packet.h"

using asio::ip::tcp;
using Event = SocketClient::Event;

namespace {
std::string packet(std::string_view body) {
    return PacketCombine(static_cast<int>(PACKET::C2G_CHAT_MESSAGE_ACK), body);
}

// The test acts as the server, while the client runs on a thread of its own.
struct Link : testing::Test {
    asio::io_context io;
    tcp::acceptor acceptor{io, tcp::endpoint(asio::ip::address_v4::loopback(), 0)};
    SocketClient client{"J&K*L("};
    int port() { return acceptor.local_endpoint().port(); }

    Event next() {
        for (int i = 0; i < 10'000; ++i, std::this_thread::sleep_for(std::chrono::milliseconds(1)))
            if (auto event = client.next()) return *event;
        ADD_FAILURE() << "the client must report an event within 10 seconds";
        return {Event::Closed, "nothing happened"};
    }
    void waitUntilIdle() {
        while (client.busy()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    tcp::socket connect() {
        client.connect("127.0.0.1", port());
        auto server = acceptor.accept();
        EXPECT_EQ(next().kind, Event::Connected);
        return server;
    }
};
}

TEST_F(Link, MessagesBeforeACloseAreNotLost) {
    auto server = connect();
    asio::write(server, asio::buffer(packet("one") + "J&K*L(" + packet("two") + "J&K*L("));
    server.close();
    EXPECT_EQ(next().bytes, packet("one"));
    EXPECT_TRUE(client.connected());
    EXPECT_EQ(next().bytes, packet("two"));
    EXPECT_EQ(next().kind, Event::Closed);
    EXPECT_FALSE(client.connected());
}

TEST_F(Link, WaitingEventsStayQueuedUntilTheClose) {
    auto server = connect();
    std::string all;
    for (auto* body : {"later 1", "now 1", "later 2", "now 2", "later 3"}) all += packet(body) + "J&K*L(";
    asio::write(server, asio::buffer(all));
    while (client.traffic().at(0).received < all.size()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    const auto later = [](const Event& event) { return event.bytes.find("later") != std::string::npos; };
    EXPECT_EQ(client.next(later)->bytes, packet("now 1"));
    EXPECT_EQ(client.next(later)->bytes, packet("now 2"));
    EXPECT_FALSE(client.next(later));
    EXPECT_EQ(client.next()->bytes, packet("later 1"));
    EXPECT_EQ(client.next()->bytes, packet("later 2"));
    client.close();
    EXPECT_FALSE(client.next());
}

TEST_F(Link, SendsAllBytesInOrderToASlowServer) {
    auto server = connect();
    std::string sent;
    for (int i = 0; i < 40; ++i) {
        const auto one = packet(std::string(i % 2 ? 10 : 1'000'000, static_cast<char>('a' + i)));
        client.send(one);
        sent += one;
    }
    std::string got(sent.size(), 0);
    asio::read(server, asio::buffer(got));
    EXPECT_TRUE(got == sent);
    waitUntilIdle();
    EXPECT_EQ(client.traffic().at(0).sent, sent.size());
    EXPECT_EQ(client.traffic().at(0).port, server.remote_endpoint().port());
}

TEST_F(Link, EveryFailureClosesTheLink) {
    auto server = connect();
    asio::write(server, asio::buffer(packet("one") + "no marker at all"));
    const auto damaged = next();
    EXPECT_EQ(damaged.kind, Event::Closed);
    EXPECT_NE(damaged.bytes.find("damaged"), damaged.bytes.npos);

    const int closedPort = port();
    acceptor.close();
    client.connect("127.0.0.1", closedPort);
    EXPECT_EQ(next().kind, Event::Closed);
    client.connect("no such host", 1);
    EXPECT_EQ(next().kind, Event::Closed);
    client.send("into the void");
    waitUntilIdle();
}

TEST_F(Link, AbandonedConnectionsSendNoEvents) {
    auto old = connect();
    asio::write(old, asio::buffer(packet("old") + "J&K*L("));
    while (client.traffic().at(0).received == 0) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    auto server = connect();
    asio::write(server, asio::buffer(packet("new") + "J&K*L("));
    EXPECT_EQ(next().bytes, packet("new"));
    client.close();
    EXPECT_FALSE(client.connected());
    EXPECT_FALSE(client.next());
    asio::error_code error;
    char byte;
    server.read_some(asio::buffer(&byte, 1), error);
    EXPECT_EQ(error, asio::error::eof);
}

TEST_F(Link, TooMuchDataClosesTheLink) {
    auto server = connect();
    const auto large = packet(std::string(Frames::maxBodySize, 'x')) + "J&K*L(";
    asio::error_code cut;
    for (int i = 0; i < 100 && !cut; ++i) asio::write(server, asio::buffer(large), cut);
    EXPECT_TRUE(cut);
    auto event = next();
    while (event.kind == Event::Message) event = next();
    EXPECT_NE(event.bytes.find("more than"), std::string::npos) << event.bytes;
}
