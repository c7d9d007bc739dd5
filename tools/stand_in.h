#pragma once
#include <chrono>
#include <cstdint>
#include <filesystem>
#include <string>
#include <vector>

// Runs the stand-in server in a process of its own. The server ends with this object, and also if the game is killed.
class StandIn {
public:
    static constexpr int folderInUse = 3;  // exit code if another server uses the folder

    // Starts the program and waits until it listens. Throws if it doesn't.
    StandIn(const std::filesystem::path& program, std::vector<std::string> options);
    StandIn(const StandIn&) = delete;
    ~StandIn() { stop(); }

    const std::string& address() const { return address_; }  // "http://127.0.0.1:40123/"
    int gamePort() const { return gamePort_; }
    int processId() const { return process; }

    void restartIfDead();  // restarts a server that has crashed, on the same ports, so that a reconnect finds it
    void allowCheats(std::int64_t user);  // also holds after a restart; 0 while the player is unknown
    bool stop();                          // returns whether the server ended without an error

private:
    void start();
    int end();  // returns the exit status
    void sendCheatUser() const;

    std::vector<std::string> command;
    int process = 0;
    int socket = -1;  // the server's standard input and output; closing this ends the server
    std::string address_, token;
    int gamePort_ = 0;
    std::int64_t cheatUser = 0;
    std::chrono::steady_clock::time_point nextTry;
};
