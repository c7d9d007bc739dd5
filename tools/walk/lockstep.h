#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "net/socket_client.h"

enum class PACKET : std::int32_t;

namespace httplib {
class Client;
}

// Keeps game and stand-in server on one clock, so that nothing depends on the machine's speed.
class Lockstep {
public:
    explicit Lockstep(const std::string& address);
    ~Lockstep();

    // The server handles all that was sent, and all that it writes arrives. Throws when something hangs.
    void step();
    // After a frame. While nothing is sent the server has only its timers to look after: every fourth frame will do.
    void frame();
    // A command to the server, and what it says to it.
    std::map<std::string, std::string> tell(const std::vector<std::string>& words);

    // It answers heartbeats by itself, and keeps all else that it is told.
    SocketClient otherDevice;
    std::vector<std::string> otherHeard;
    void otherSends(PACKET packet, const std::string& body);

    std::vector<std::string> complaints;  // the server's warnings and errors
    int faultsToCome = 0;

private:
    void settle() const;
    std::map<int, SocketClient::Traffic> links() const;
    std::map<int, SocketClient::Traffic> seen;  // with the last step, as the next two
    int webCalls = 0;
    int framesSince = 0;
    std::string post(const std::string& command, const std::string& body);
    const std::unique_ptr<httplib::Client> http;
};
