#pragma once
#include <gmock/gmock.h>

#include "data/load.h"
#include "devserver/handler.h"
#include "engine/assets.h"
#include "engine/log.h"
#include "tests/problems.h"

using namespace Server;
using namespace std::chrono_literals;
using testing::ElementsAre;
using testing::HasSubstr;

// The server without its ports, and the connection of one game.
struct ServerWorld : testing::Test {
    const std::filesystem::path folder = testing::TempDir() + "server_" + std::to_string(getpid());
    const DateTime noon{2024, 5, 1, 12};  // a Wednesday
    std::optional<World> world;
    Session session;
    String account;
    std::vector<std::string> warnings;
    const Log::Listener listener = collectProblems(warnings);

    ServerWorld() {
        Assets::setFolders(BUILD "/content", folder);
        loadData(BUILD "/content");
        restart(noon);
    }
    ~ServerWorld() override {
        std::filesystem::remove_all(folder);
        EXPECT_THAT(warnings, ElementsAre());
    }

    void restart(DateTime now) {
        world.emplace(now, 1, folder / "world.db");
        world->setTime(now);
        session = {};
        world->sessions = {&session};
    }

    // Handles a request, and returns everything that the server has sent to the game.
    std::vector<Message> send(const Message& request) {
        session.outbox.clear();
        handle(*world, session, request);
        return session.outbox;
    }
    std::vector<PACKET> receivedIds() const {
        std::vector<PACKET> ids;
        for (auto& message : session.outbox) ids.push_back(message.id);
        return ids;
    }
    template <class Record>
    Record received() const {
        if (const auto* message = find(session.outbox, &Message::id, packetOf<Record>))
            return decode<Record>(message->body);
        throw std::runtime_error("no " + nameOf(packetOf<Record>));
    }
    template <class Ack, class Req>
    Ack ask(const Req& request) {
        send(Message::of(request));
        return received<Ack>();
    }

    C2G_ACCOUNT_LOGIN_ACK login(const String& id = {}) {
        return ask<C2G_ACCOUNT_LOGIN_ACK>(
            C2G_ACCOUNT_LOGIN_REQ{.Account_Type = id.has_value(), .Account = id, .ModelName = "test"});
    }
    int create(const std::string& name) { return ask<C2G_USER_CREATE_ACK>(C2G_USER_CREATE_REQ{name}).Result; }
    C2G_USER_DATA_ACK1 load() { return ask<C2G_USER_DATA_ACK1>(C2G_USER_DATA_REQ{1}); }

    // Creates a new player from a preset (see devserver/players.h), and loads the game: play("returning", {"gold=0"})
    void play(const std::string& preset = "past-tutorial", const std::vector<std::string>& changes = {},
              const std::string& name = "Mira") {
        world->newPlayerPreset = playerPreset(preset, changes);
        account = login().Account;
        EXPECT_EQ(create(name), 0);
        load();
    }
    // Logs in over a new connection. From then until pong(), the server takes a battle request that it has already
    // handled for a repeat (see devserver/repeats.h).
    void reconnect() {
        session = {};
        login(account);
        load();
    }
    void pong() { send(Message::of(C2G_SERVER_HEARTBEAT_ACK{1})); }

    const User& user() const { return *world->findUser(session.user); }
    int keys() const { return dataOf(*world, user()).KeyDataList.at(0).key_count; }
    // Changes the user as a handler would.
    void change(const std::function<void(User&)>& work) {
        session.outbox.clear();
        world->transact([&] { work(world->user(session.user)); });
    }
};
