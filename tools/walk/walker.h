#pragma once
#include <fmt/format.h>

#include <mutex>
#include <span>

#include "tools/walk/lockstep.h"
#include "tools/walk/walk.h"

namespace Walk {
template <class... Args>
[[noreturn]] void fail(fmt::format_string<Args...> why, Args&&... args) {
    throw std::runtime_error(fmt::format(why, std::forward<Args>(args)...));
}

// What the commands of a walk act with.
class Walker {
public:
    static constexpr int perSecond = 30;

    Walker(const std::string& serverAddress, const std::function<bool()>& frame);
    ~Walker();

    Lockstep server;
    bool ended = false;                  // the game has
    std::vector<std::string> announced;  // what the log is still to say
    std::vector<std::string> excused;    // what it may say, any number of times
    std::filesystem::path included;      // the folder of the walk's includes

    // Tried after each frame, up to the first one that finds something to do
    struct Habit {
        std::function<bool()> act;
        bool busy = false;
    };
    std::vector<std::shared_ptr<Habit>> habits;
    double lastDeed = 0;  // of a habit, in real time

    void frame();  // all that it has begun outside the game comes to an end before the next one
    void wait(float seconds);
    void waitFor(const std::string& what, const std::function<bool()>& there, int minutes = 1);  // at most
    void include(const std::string& name);                                                       // obeys its lines
    void checkLog();
    bool mentioned(const std::string& part);  // in any note of the log so far

private:
    const std::function<bool()>& makeFrame;
    std::mutex guard;
    std::vector<std::string> said;  // by the log, since the last look
    std::vector<std::string> notes;
};

struct Command {
    std::string_view usage;  // its name first
    std::string_view does;
    std::size_t least;                   // of the words behind the name
    void (*run)(Walker&, const Words&);  // null: one more line of help for the command before
};
std::span<const Command> screenCommands();
std::span<const Command> choiceCommands();
std::span<const Command> windowCommands();
std::span<const Command> serverCommands();
std::span<const Command> otherCommands();
std::span<const Command> lessonCommands();
void obey(Walker& walker, const Words& words);

void checkAgreement(Walker& walker);  // of game and server; each difference is a warning
void checkPayments();                 // after each frame; one that the screen had not told is a warning
void payUnseen();                     // the next one follows no tap
void monkey(Walker& walker, const Words& words);
}
