#include "devserver/game_port.h"

#include <sys/resource.h>

#include "protocol/frame.h"
#include "tests/server/world.h"

using asio::ip::tcp;

namespace {
struct Links : ServerWorld {
    asio::io_context io;
    GamePort port{io, *world, 0, true};
    tcp::socket game{io, tcp::v4()};

    Links() { world->sessions.clear(); }
    void connect() { game.connect({asio::ip::address_v4::loopback(), std::uint16_t(port.port())}); }
    std::size_t linksAt(double seconds) {
        io.poll();
        port.run(seconds);
        return world->sessions.size();
    }
};
}

TEST_F(Links, SilentLinksAreClosedLaterDuringTheGame) {
    double now = 0;
    for (const auto& [user, patience] : {std::pair(0, 120), std::pair(1, 600)}) {
        game = tcp::socket(io, tcp::v4());
        connect();
        ASSERT_EQ(linksAt(now), 1u);
        world->sessions.front()->user = user;
        linksAt(now += 100);
        asio::write(game, asio::buffer("?", 1));
        EXPECT_EQ(linksAt(now + patience), 1u);
        EXPECT_EQ(linksAt(now += patience + 1), 0u);
    }
}

TEST_F(Links, NewLinksWaitWhileTooManyFilesAreOpen) {
    linksAt(0);  // the sanitizers open a file on the first call, which the limit below would prevent
    connect();   // the system accepts this now; the server will try below
    rlimit usual{};
    getrlimit(RLIMIT_NOFILE, &usual);
    const int lowestFree = dup(STDIN_FILENO);
    close(lowestFree);
    const rlimit none{rlim_t(lowestFree), usual.rlim_max};
    setrlimit(RLIMIT_NOFILE, &none);
    const auto tries = io.run_for(100ms);
    setrlimit(RLIMIT_NOFILE, &usual);
    EXPECT_LT(tries, 5u);
    io.run_for(1s);
    EXPECT_EQ(linksAt(0), 1u);
}

TEST_F(Links, ManyRequestsFromOneGameDontBlockOthers) {
    GamePort atOnce(io, *world, 0, false);
    tcp::socket greedy(io, tcp::v4()), other(io, tcp::v4());
    for (auto* one : {&greedy, &other}) one->connect({asio::ip::address_v4::loopback(), std::uint16_t(atOnce.port())});
    const auto send = [](tcp::socket& game, PACKET id, int times) {
        std::string requests;
        for (int i = 0; i < times; ++i) requests += PacketCombine(static_cast<int>(id), "");
        asio::write(game, asio::buffer(requests));
    };
    send(greedy, PACKET::C2G_CLIENT_PLAY_INFO_REQ, 1000);
    send(other, PACKET::C2G_SERVER_TIME_REQ, 1);
    int heard = 0;  // requests of the greedy game that were handled: the server logs each of them
    const Log::Listener listener([&](auto...) { ++heard; });
    while (!other.available() && io.run_one_for(1s)) {
    }
    EXPECT_LT(heard, 100);
}
