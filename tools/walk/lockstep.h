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
    explicit Lockstep(const std::string& address);  // such as "http://127.0.0.1:40123/"
    ~Lockstep();

    // Waits until the server has handled everything sent to it, and until everything it has written has arrived. Throws
    // if something hangs.
    void step();
    // Called after each frame. While nothing is sent, the server has something to do only once a second. If it is
    // holding messages back, a step every fourth frame lets them arrive in time.
    void frame();
    // Sends a command to the server, and returns the reply.
    std::map<std::string, std::string> sendCommand(const std::vector<std::string>& words);

    // A second device. It responds to heartbeats, and keeps all other messages in otherReceived.
    SocketClient otherDevice;
    std::vector<std::string> otherReceived;
    void sendFromOther(PACKET packet, const std::string& body);

    std::vector<std::string> logLines;  // the server's warnings and errors
    int pendingFaults = 0;              // faults that the server has been told to cause, and hasn't caused yet

private:
    void settle() const;
    std::map<int, SocketClient::Traffic> links() const;
    std::map<int, SocketClient::Traffic> lastLinks;  // at the last step
    int webCalls = 0;                                // likewise
    int framesSinceStep = 0;
    std::chrono::sys_seconds lastSecond;  // at the last step
    bool isSendingLater = false;          // the server is holding messages back, as on a slow connection
    std::string post(const std::string& command, const std::string& body);
    const std::unique_ptr<httplib::Client> http;
};
