#pragma once
#include <chrono>
#include <cstdint>
#include <filesystem>
#include <string>
#include <vector>

// The stand-in server as a process of its own. It lives as long as this object, and ends too when the game is killed.
class StandIn {
public:
    static constexpr int folderInUse = 3;  // the exit code of a server that finds another at work

    // Starts the program, and waits until it listens; throws when it doesn't.
    StandIn(const std::filesystem::path& program, std::vector<std::string> options);
    StandIn(const StandIn&) = delete;
    ~StandIn() { stop(); }

    const std::string& address() const { return address_; }  // "http://127.0.0.1:40123/"
    int gamePort() const { return gamePort_; }
    int processId() const { return process; }

    void revive();  // one that has died is started again on the same ports, so that a reconnect finds it
    void letCheat(std::int64_t user);  // also after that; 0: nobody is known yet
    bool stop();                       // whether it ended well

private:
    void start();
    int end();  // gives its status
    void tellCheater() const;

    std::vector<std::string> command;
    int process = 0;
    int line = -1;  // its input and output: it ends when this closes
    std::string address_, token;
    int gamePort_ = 0;
    std::int64_t cheater = 0;
    std::chrono::steady_clock::time_point nextTry;
};
