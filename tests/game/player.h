#pragma once
#include "devserver/players.h"
#include "engine/clock.h"
#include "engine/world.h"
#include "net/server_converter.h"
#include "net/server_manager.h"
#include "protocol/frame.h"

// Creates the object that holds the connection, so that requests can be sent.
inline void createConnection() {
    World::create("ServerManager").add<CServerConverter>().object().keepAcrossScenes();
    server().SerchServerObj();
}

// Applies a message as if the server had just sent it.
inline void receive(const Server::Message& message) {
    server().RecivePacket(PacketCombine(static_cast<std::int32_t>(message.id), message.body));
}
template <class Record>
void receive(const Record& record) {
    receive(Server::Message::of(record));
}

// A player from content/server/players.json, created as the stand-in server does: createPlayer({"gold=0"})
inline Server::User createPlayer(const std::vector<std::string>& changes = {}, const std::string& name = "returning") {
    std::int64_t pk = 0;
    const DateTime now = std::chrono::time_point_cast<DateTime::Ticks>(Clock::date());
    auto user = Server::makePlayer(Server::playerPreset(name, changes), now, [&] { return ++pk; });
    user.own().account_pk = ++pk;
    static Server::World world(now, 1);  // with the bots that are the player's friends
    world.now = now;
    user.data = Server::dataOf(world, user);
    return user;
}

// Logs a player in, through the same messages as a real login. The tables must be loaded.
inline void logIn(const Server::User& user = createPlayer()) {
    receive(user.flags);
    for (auto& part : Server::partsOf(user.data)) receive(part);
    receive(C2G_ATTENDANCE_CHECK_ACK{.AttendanceData = {1, 1, user.data.ServerTime}});
}
