#pragma once
#include <filesystem>
#include <string>
#include <vector>

// The stand-in server as a process of its own. It lives as long as this object, and ends too when the game is killed.
class StandIn {
public:
    // Starts the program, and waits until it listens; throws when it doesn't.
    StandIn(const std::filesystem::path& program, std::vector<std::string> options);
    StandIn(const StandIn&) = delete;
    ~StandIn() { stop(); }

    const std::string& address() const { return address_; }  // "http://127.0.0.1:40123/"
    bool stop();                                             // whether it ended well

private:
    int process = 0;
    int line = -1;  // its input and output: it ends when this closes
    std::string address_;
};
