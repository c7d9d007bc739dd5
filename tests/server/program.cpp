#include <gmock/gmock.h>
#include <httplib.h>
#include <sys/wait.h>

#include <asio.hpp>
#include <nlohmann/json.hpp>

#include "net/socket_client.h"
#include "protocol/codec.h"
#include "protocol/errors.h"
#include "protocol/frame.h"
#include "protocol/packet.h"
#include "protocol/records.h"
#include "tools/stand_in.h"

using Event = SocketClient::Event;
using testing::HasSubstr;
namespace fs = std::filesystem;

namespace {
// A game, reduced to what the server sees of it.
struct Client {
    SocketClient link{std::string(endMarker)};

    explicit Client(int port) {
        link.connect("127.0.0.1", port);
        EXPECT_EQ(next().kind, Event::Connected);
    }
    Event next() {
        for (int i = 0; i < 10'000; ++i, std::this_thread::sleep_for(std::chrono::milliseconds(1)))
            if (auto event = link.next()) return *event;
        throw std::runtime_error("nothing happened for 10 seconds");
    }
    template <class Record>
    Record await() {
        for (auto event = next(); event.kind == Event::Message; event = next())
            if (int32At(event.bytes, 0) == static_cast<int>(packetOf<Record>))
                return decode<Record>(event.bytes.substr(packetHead));
        throw std::runtime_error("closed before " + nameOf(packetOf<Record>));
    }
    template <class Record>
    void send(const Record& record) {
        link.send(PacketCombine(static_cast<int>(packetOf<Record>), encode(record)));
    }
    void join(const std::string& nickname) {
        send(C2G_ACCOUNT_LOGIN_REQ{.ModelName = "test"});
        send(C2G_USER_CREATE_REQ{nickname});
        send(C2G_CHAT_CHANNEL_SETTING_REQ{-1});
        EXPECT_EQ(await<C2G_CHAT_CHANNEL_SETTING_ACK>().Channel, 1);
    }
};

// The real server program, which runs in real time.
struct ServerProgram : testing::Test {
    const fs::path folder = fs::path(testing::TempDir()) / ("server_" + std::to_string(getpid()));
    StandIn server{BUILD "/server", {"--data", folder, "--dev"}};
    httplib::Client web{server.address().substr(0, server.address().size() - 1)};
    const int port = nlohmann::json::parse(get("/jp/a0.4.2.txt?t=1")).at(1).at("port");

    ~ServerProgram() override {
        EXPECT_TRUE(server.stop());
        fs::remove_all(folder);
    }
    std::string get(const std::string& path, const httplib::Headers& headers = {}) {
        const auto reply = web.Get(path, headers);
        return reply && reply->status < 300 ? reply->body : "";
    }
    int command(const std::string& words, const char* type = "application/json") {
        return web.Post("/dev/do", words, type)->status;
    }
};
}

TEST_F(ServerProgram, ChatLinesCanContainTheEndMarker) {
    Client mira(port), other(port);
    mira.join("Mira");
    other.join("Other");
    ASSERT_EQ(command(R"(["split", "C2G_CHAT_MESSAGE_ACK", "26"])"), 200);  // right after the marker in the text
    mira.send(C2G_CHAT_MESSAGE_REQ{"a J&K*L( b"});
    EXPECT_EQ(mira.await<C2G_CHAT_MESSAGE_ACK>().ChatMsg, "Mira\r\na J&K*L( b");
    EXPECT_EQ(other.await<C2G_CHAT_MESSAGE_ACK>().ChatMsg, "Mira\r\na J&K*L( b");
}

TEST_F(ServerProgram, ImpossibleLengthsCloseTheLink) {
    for (const char* length : {"\x01\x00\x01\x00", "\xFF\xFF\xFF\xFF"}) {
        Client client(port);
        client.link.send(std::string("\x03\x10\0\0", 4) + std::string(length, 4));
        EXPECT_EQ(client.next().kind, Event::Closed);
    }
}

TEST_F(ServerProgram, ServesPagesAndPatches) {
    for (auto* page : {"terms/android.html?isWebview=1", "privacy_policy/android.html", "terms_1.html", "terms_2.html"})
        EXPECT_THAT(get(std::string("/in/") + page), HasSubstr("<html")) << page;

    EXPECT_EQ(command(R"(["patch"])", "text/plain"), 400)
        << "a command sent as plain text must be refused, since any web page could send it";
    ASSERT_EQ(command(R"(["patch"])"), 200);
    const auto archive = get("/cdn/Windows/1.0.1_texts.zip");
    EXPECT_EQ(get("/cdn/Windows/VerDir.dat?t=1"), "1.0.1_texts.zip," + std::to_string(archive.size()) + "\r\n");
    EXPECT_TRUE(get("/cdn/Windows/1.0.1_texts.zip", {{"Range", "bytes=100-"}}) == archive.substr(100));

    EXPECT_EQ(get("/in/../world.db") + get("/in/%2e%2e/world.db"), "");
    const std::string banner = "/jp/Texture_LobbyBannerBG_ja.png?t=1";
    EXPECT_THAT(get(banner + "&lang=en"), testing::AllOf(testing::StartsWith("\x89PNG"), testing::Ne(get(banner))));
}

TEST_F(ServerProgram, TheServerListHasItsTimeZone) {
    setenv("TZ", "EST5", 1);
    const StandIn abroad(BUILD "/server", {"--data", folder / "abroad"});
    unsetenv("TZ");
    const auto list = httplib::Client(abroad.address().substr(0, abroad.address().size() - 1)).Get("/jp/a0.4.2.txt");
    EXPECT_EQ(nlohmann::json::parse(list->body).at(1).at("time"), -5);
}

TEST_F(ServerProgram, TakesCommandsOnlyWithItsDevOption) {
    EXPECT_EQ(command(std::string(300'000, '[') + std::string(300'000, ']')), 400);
    EXPECT_EQ(command(R"(["up"])"), 200);
    const StandIn plain(BUILD "/server", {"--data", folder / "plain"});
    httplib::Client other(plain.address().substr(0, plain.address().size() - 1));
    EXPECT_EQ(other.Post("/dev/do", R"(["up"])", "application/json")->status, 404);
}

TEST_F(ServerProgram, IdleWebConnectionsDontBlockOthers) {
    asio::io_context io;
    const auto webPort = std::stoi(server.address().substr(server.address().rfind(':') + 1));
    std::vector<asio::ip::tcp::socket> idle;
    for (int i = 0; i < 64; ++i, std::this_thread::sleep_for(std::chrono::milliseconds(2)))
        idle.emplace_back(io).connect({asio::ip::address_v4::loopback(), std::uint16_t(webPort)});
    web.set_read_timeout(5);
    EXPECT_NE(get("/jp/a0.4.2.txt"), "");
    const auto start = std::chrono::steady_clock::now();
    EXPECT_TRUE(server.stop());
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(30));
}

// Friends connect through ssh to a fixed port. There, a request arrives a round trip after its connection.
TEST_F(ServerProgram, RequestsOnSlowConnectionsAreAnswered) {
    const auto webPort = std::stoi(server.address().substr(server.address().rfind(':') + 1));
    ASSERT_TRUE(server.stop());
    const StandIn forFriends(BUILD "/server", {"--data", folder, "--web-port", std::to_string(webPort)});
    asio::io_context io;
    asio::ip::tcp::socket late(io);
    late.connect({asio::ip::address_v4::loopback(), std::uint16_t(webPort)});
    std::this_thread::sleep_for(std::chrono::seconds(2));
    asio::write(late, asio::buffer(std::string("GET /jp/a0.4.2.txt HTTP/1.1\r\n\r\n")));
    std::string answer;
    asio::read_until(late, asio::dynamic_buffer(answer), "\r\n");
    EXPECT_THAT(answer, testing::StartsWith("HTTP/1.1 200"));
}

TEST_F(ServerProgram, RefusesRequestsThatCouldFillItsMemory) {
    for (auto* path : {"/dev/do", "/api/app/bazzo/deposit"}) {
        const auto reply = web.Post(path, {{"Content-Encoding", "gzip"}}, "not unpacked", "application/json");
        ASSERT_TRUE(reply);
        EXPECT_EQ(reply->status, 415) << path;
    }
    EXPECT_EQ(web.Get("/jp/a0.4.2.txt", {{"Range", "bytes=0-,0-"}})->status, 416);
    EXPECT_EQ(web.Get("/jp/a0.4.2.txt", {{"Range", "bytes=2-"}})->status, 206);
    EXPECT_EQ(command(R"(["up"])"), 200);
}

TEST_F(ServerProgram, GamesThatNeverReadAreDisconnected) {
    asio::io_context io;
    asio::ip::tcp::socket deaf(io);
    deaf.connect({asio::ip::address_v4::loopback(), std::uint16_t(port)});
    asio::error_code closed;
    const auto send = [&]<class Record>(const Record& record) {
        asio::write(deaf, asio::buffer(PacketCombine(static_cast<int>(packetOf<Record>), encode(record))), closed);
    };
    send(C2G_ACCOUNT_LOGIN_REQ{.ModelName = "test"});
    send(C2G_USER_CREATE_REQ{"Deaf"});
    for (int rounds = 0; rounds < 200 && !closed; ++rounds) {
        for (int i = 0; i < 200; ++i) send(C2G_USER_DATA_REQ{1});
        for (int i = 0; i < 8; ++i)  // these are large, and wait until the server has read the others
            send(C2G_CHAT_MESSAGE_REQ{std::string(60'000, 'a')});
    }
    EXPECT_TRUE(closed);
    Client(port).join("Mira");
}

TEST_F(ServerProgram, IsRestartedAfterAKill) {
    Client mira(port);
    mira.join("Mira");
    const int killed = server.processId();
    server.restartIfDead();
    ASSERT_EQ(server.processId(), killed) << "a server that still runs must not be restarted";
    kill(killed, SIGKILL);
    while (server.processId() == killed) server.restartIfDead();
    Client again(port);
    again.send(C2G_ACCOUNT_LOGIN_REQ{.ModelName = "test"});
    again.send(C2G_USER_CREATE_REQ{"Mira"});
    EXPECT_EQ(again.await<C2G_USER_CREATE_ACK>().Result, ERR_USER_NICK_EQUAL);
    EXPECT_NE(get("/jp/a0.4.2.txt"), "");
}

TEST_F(ServerProgram, OnlyItsGameCanAllowCheatsEvenAfterAKill) {
    ServerNet::Protocol::Tcp::String account;
    std::int64_t user = 0;
    const auto cheat = [&](bool allowed) {
        Client mira(port);
        mira.send(C2G_ACCOUNT_LOGIN_REQ{.Account_Type = account.has_value(), .Account = account, .ModelName = "test"});
        account = mira.await<C2G_ACCOUNT_LOGIN_ACK>().Account;
        if (!user) mira.send(C2G_USER_CREATE_REQ{"Mira"});
        mira.send(C2G_USER_DATA_REQ{1});
        user = mira.await<C2G_USER_DATA_ACK1>().UserData.user_pk;
        int result = 0, tries = 0;
        do {
            mira.send(C2G_CHEAT_SIEGEKEY_RESET_REQ{1});
            result = mira.await<C2G_CHEAT_SIEGEKEY_RESET_ACK>().Result;
        } while (allowed && result && ++tries < 1000);  // the server may read this before allowCheats's line
        return result;
    };
    EXPECT_EQ(cheat(false), ERR_CHEAT_IS_BAN);
    server.allowCheats(user);
    EXPECT_EQ(cheat(true), 0);
    const int killed = server.processId();
    kill(killed, SIGKILL);
    while (server.processId() == killed) server.restartIfDead();
    EXPECT_EQ(cheat(true), 0);
}

// Only one server can use the folder, so the next one starts only when the first has ended.
TEST(ServerProcess, EndsWhenItsGameIsKilled) {
    const auto folder = fs::path(testing::TempDir()) / ("server_" + std::to_string(getpid()));
    const auto start = [&] { return StandIn(BUILD "/server", {"--data", folder}); };
    const auto game = fork();
    if (game == 0) {
        const auto server = start();
        raise(SIGKILL);
    }
    int status = 0;
    waitpid(game, &status, 0);
    EXPECT_EQ(WTERMSIG(status), SIGKILL);
    {
        const auto server = start();
        EXPECT_THAT(start, testing::ThrowsMessage<std::runtime_error>(HasSubstr("uses the same save folder")));
    }
    fs::remove_all(folder);
}
