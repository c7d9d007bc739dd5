#include "tools/walk/lockstep.h"

#include <httplib.h>

#include <nlohmann/json.hpp>

#include "engine/clock.h"
#include "engine/web.h"
#include "net/server_converter.h"
#include "net/server_manager.h"
#include "protocol/frame.h"
#include "protocol/records.h"
#include "protocol/types.h"

using namespace std::chrono_literals;
using nlohmann::json;
using ServerNet::Protocol::Tcp::DateTime;

namespace {
// Waits in real time, while the game's clock stands still.
template <class Test>
void waitUntil(const char* what, Test done) {
    const auto end = std::chrono::steady_clock::now() + 10s;
    while (!done()) {
        if (std::chrono::steady_clock::now() > end)
            throw std::runtime_error(std::string(what) + " takes more than 10 seconds");
        std::this_thread::sleep_for(100us);
    }
}

std::chrono::sys_seconds currentSecond() { return std::chrono::floor<std::chrono::seconds>(Clock::date()); }

const SocketClient* gameLink() {
    const auto& link = server().MemServer;
    return link ? &link->Client : nullptr;
}
}

Lockstep::Lockstep(const std::string& address)
    : otherDevice(std::string(endMarker)),
      http(std::make_unique<httplib::Client>(address.substr(0, address.size() - 1))) {
    http->set_keep_alive(true);
    http->set_tcp_nodelay(true);
    http->set_read_timeout(20s);
}

Lockstep::~Lockstep() = default;

std::string Lockstep::post(const std::string& command, const std::string& body) {
    const auto reply = http->Post("/dev/" + command, body, "application/json");
    if (!reply) throw std::runtime_error("the server does not answer: " + to_string(reply.error()));
    if (reply->status != 200) throw std::runtime_error(reply->body);
    return reply->body;
}

// Returns the connections by port. A new one replaces a closed one, whose port the system may reuse.
std::map<int, SocketClient::Traffic> Lockstep::links() const {
    std::map<int, SocketClient::Traffic> all;
    for (const auto* client : {gameLink(), &otherDevice})
        if (client)
            for (auto& link : client->traffic())
                if (auto& there = all[link.port]; !there.port || there.closed) there = link;
    all.erase(0);
    return all;
}

// Waits until the game's web calls, connects and writes have finished.
void Lockstep::settle() const {
    waitUntil("a web call", Web::idle);
    waitUntil("connecting or sending", [&] { return !otherDevice.busy() && !(gameLink() && gameLink()->busy()); });
}

void Lockstep::frame() {
    settle();
    const bool isDue = isSendingLater ? ++framesSinceStep == 4 : currentSecond() != lastSecond;
    if (isDue || Web::calls() != webCalls || links() != lastLinks) step();
}

void Lockstep::step() {
    settle();
    auto sent = json::array();
    for (auto& [port, link] : links()) sent.push_back({{"port", port}, {"sent", link.sent}, {"closed", link.closed}});
    const DateTime date = std::chrono::time_point_cast<DateTime::Ticks>(Clock::date());
    const auto done =
        json::parse(post("step", json{{"date", date.ticks}, {"seconds", Clock::realNow()}, {"links", sent}}.dump()));
    for (auto& line : done.at("log")) logLines.push_back("server: " + line.get<std::string>());
    pendingFaults = done.at("faults");
    isSendingLater = done.at("later");

    waitUntil("receiving the server's messages", [&] {
        return std::ranges::equal(links(), done.at("links"), [](auto& link, auto& there) {
            const auto& here = link.second;
            return here.closed || (here.received == there.at("written") && !there.at("closed"));
        });
    });

    lastLinks = links();
    webCalls = Web::calls();
    lastSecond = currentSecond();
    framesSinceStep = 0;

    while (auto event = otherDevice.next()) {
        if (event->kind != SocketClient::Event::Message) continue;
        if (static_cast<PACKET>(int32At(event->bytes, 0)) == PACKET::C2G_SERVER_HEARTBEAT_REQ)
            sendFromOther(PACKET::C2G_SERVER_HEARTBEAT_ACK, encode(C2G_SERVER_HEARTBEAT_ACK{1}));
        else
            otherReceived.push_back(std::move(event->bytes));
    }
}

void Lockstep::sendFromOther(PACKET packet, const std::string& body) {
    otherDevice.send(PacketCombine(static_cast<std::int32_t>(packet), body));
}

std::map<std::string, std::string> Lockstep::sendCommand(const std::vector<std::string>& words) {
    step();  // so that the server knows the time
    const auto reply = json::parse(post("do", json(words).dump()));
    step();
    return reply;
}
