#pragma once
#include <fmt/format.h>

#include <mutex>
#include <span>

#include "engine/log.h"
#include "tools/walk/lockstep.h"
#include "tools/walk/walk.h"

namespace Walk {
template <class... Args>
[[noreturn]] void fail(fmt::format_string<Args...> why, Args&&... args) {
    throw std::runtime_error(fmt::format(why, std::forward<Args>(args)...));
}

// The state of a walk that its commands work with.
class Walker {
public:
    static constexpr int perSecond = 30;  // frames

    Walker(const std::string& serverAddress, const std::function<bool()>& frame);
    ~Walker();

    Lockstep server;
    bool ended = false;                         // whether the game has ended
    std::vector<std::string> expectedWarnings;  // messages that the log still has to contain
    std::vector<std::string> ignoredWarnings;   // messages that the log may contain any number of times
    std::filesystem::path includeFolder;

    // Actions of the player that are tried after each frame, in this order, until one of them returns true
    struct Habit {
        std::function<bool()> act;
        bool busy = false;
    };
    std::vector<std::shared_ptr<Habit>> habits;
    double lastHabitTime = 0;  // when a habit last did something, in real time

    // Runs one frame, waits for the server and for web calls, checks the log, and lets one habit act.
    void frame();
    void wait(float seconds);
    // Runs frames until `isDone`. Fails if that takes longer than `minutes`. `what` completes the message "timeout
    // while waiting for ...".
    void waitFor(const std::string& what, const std::function<bool()>& isDone, int minutes = 1);
    void include(const std::string& name);      // runs the commands of an include file
    void checkLog();                            // fails at a warning that the walk hasn't announced
    bool logContains(const std::string& part);  // whether any note in the log contains this

private:
    const std::function<bool()>& runFrame;
    std::mutex logMutex;
    std::vector<std::string> warnings;  // warnings and errors since the last checkLog()
    std::vector<std::string> notes;
    const Log::Listener listener{[this](Log::Level level, const std::string& text) {
        const std::lock_guard lock(logMutex);
        (level == Log::Level::note ? notes : warnings).push_back(text);
    }};
};

struct Command {
    std::string_view usage;  // starts with the command's name; empty for a remark
    std::string_view description;
    std::size_t minWords;                // minimum number of words after the name
    void (*run)(Walker&, const Words&);  // null for a line that only adds to the help
};
std::span<const Command> screenCommands();
std::span<const Command> choiceCommands();
std::span<const Command> windowCommands();
std::span<const Command> serverCommands();
std::span<const Command> otherCommands();
std::span<const Command> lessonCommands();
void execute(Walker& walker, const Words& words);

void checkAgreement(Walker& walker);  // compares game and server; each difference is a warning
void checkPayments();                 // called after each frame; warns of a payment that the screen didn't show
void expectUnseenPayment();           // call this after sending a request that pays without a tap
void monkey(Walker& walker, const Words& words);
}
