#include <cmath>
#include <fstream>
#include <iomanip>
#include <sstream>

#include "engine/clock.h"
#include "engine/inspection.h"
#include "engine/log.h"
#include "engine/random.h"
#include "engine/world.h"
#include "net/server_manager.h"
#include "tools/sanitizers.h"
#include "tools/walk/walker.h"
#include "ui/window_manager.h"

namespace Walk {
namespace {
Words split(const std::string& line) {
    Words words;
    std::istringstream in(line);
    for (std::string word; in >> std::ws && in.peek() != '#' && in >> std::quoted(word);) words.push_back(word);
    return words;
}

void readLines(const std::filesystem::path& file, const std::filesystem::path& includeFolder, std::vector<Run>& runs,
               int depth) {
    std::ifstream in(file);
    if (!in) fail("there is no file {}", file.string());
    if (depth > 8) fail("{} includes itself", file.string());
    int number = 0;
    for (std::string line; std::getline(in, line);) {
        ++number;
        const auto words = split(line);
        if (words == Words{"restart"})
            runs.push_back({static_cast<int>(runs.size()), {}, includeFolder});
        else if (words.size() >= 2 && words[0] == "include")
            for (int times = words.size() > 2 ? std::stoi(words[2]) : 1; times > 0; --times)
                readLines(includeFolder / (words[1] + ".txt"), includeFolder, runs, depth + 1);
        else if (words == Words{"end", "if", "sanitized"}) {
            if (sanitized) return;
        } else if (!words.empty())
            runs.back().lines.push_back({fmt::format("{}:{}", file.string(), number), words});
    }
    if (in.bad()) fail("{} can't be read", file.string());  // opening a folder succeeds, reading doesn't
}
}

std::array<std::span<const Command>, 6> allCommands() {
    return {screenCommands(), choiceCommands(), windowCommands(), serverCommands(), otherCommands(), lessonCommands()};
}

void execute(Walker& walker, const Words& words) {
    for (auto commands : allCommands())
        for (auto& command : commands)
            if (command.run && command.usage.substr(0, command.usage.find(' ')) == words[0]) {
                if (words.size() <= command.minWords) fail("the command must be written like this: {}", command.usage);
                command.run(walker, {words.begin() + 1, words.end()});
                return walker.checkLog();
            }
    fail("there is no command \"{}\"; see --help", words[0]);
}

Walker::Walker(const std::string& serverAddress, const std::function<bool()>& frame)
    : server(serverAddress), runFrame(frame) {
    Inspection::start();
}

Walker::~Walker() { Inspection::stop(); }

bool Walker::logContains(const std::string& part) {
    const std::lock_guard lock(logMutex);
    return std::ranges::any_of(notes, [&](auto& note) { return note.find(part) != note.npos; });
}

void Walker::frame() {
    if (ended) fail("the game has already ended");
    ended = !runFrame();
    Inspection::checkTree(World::root());
    checkPayments();
    server.frame();
    checkLog();
    for (std::size_t i = 0; i < habits.size(); ++i) {
        // A habit can take several frames, for which it calls frame() again. Meanwhile, only the habits before it act.
        const auto habit = habits[i];
        if (std::exchange(habit->busy, true)) break;
        const bool acted = habit->act();
        habit->busy = false;
        if (acted) {
            lastHabitTime = Clock::realNow();
            break;
        }
    }
}

void Walker::include(const std::string& name) {
    std::vector<Run> runs(1);
    readLines(includeFolder / (name + ".txt"), includeFolder, runs, 0);
    for (auto& line : runs.at(0).lines) try {
            execute(*this, line.words);
        } catch (const std::exception& failure) {
            fail("{}: {}", line.location, failure.what());
        }
}

void Walker::wait(float seconds) {
    // Half a frame less, so that rounding errors can't add a frame.
    const double end = Clock::realNow() + (std::floor(seconds * perSecond) - 0.5) / perSecond;
    while (Clock::realNow() < end) frame();
}

void Walker::waitFor(const std::string& what, const std::function<bool()>& isDone, int minutes) {
    lastHabitTime = Clock::realNow();
    for (int i = 0; !isDone(); ++i) {
        if (minutes > 1 && Clock::realNow() - lastHabitTime > 300)
            fail("timeout while waiting for {}: no habit has done anything for five minutes; open windows: {}", what,
                 fmt::join(windows().MemOpenList, ", "));
        if (i == minutes * 60 * perSecond)
            fail("timeout while waiting for {}; open windows: {}", what, fmt::join(windows().MemOpenList, ", "));
        frame();
    }
}

void Walker::checkLog() {
    auto lines = std::exchange(server.logLines, {});
    {
        const std::lock_guard lock(logMutex);
        lines.insert(lines.end(), warnings.begin(), warnings.end());
        warnings.clear();
    }
    for (auto& line : lines) {
        const auto inLine = [&](auto& text) { return line.find(text) != line.npos; };
        if (std::ranges::any_of(ignoredWarnings, inLine)) continue;
        const auto expected = std::ranges::find_if(expectedWarnings, inLine);
        if (expected == expectedWarnings.end()) fail("unexpected warning in the log: {}", line);
        expectedWarnings.erase(expected);
    }
}

std::vector<Run> read(const std::filesystem::path& file) {
    const auto includeFolder = file.parent_path() / "include";
    std::vector<Run> runs{{.includeFolder = includeFolder}};
    readLines(file, includeFolder, runs, 0);
    return runs;
}

int play(const Run& run, const std::string& server, const std::function<bool()>& frame) {
    std::string location = "at the start";
    try {
        Random::seed(1);
        Clock::date(std::chrono::sys_days(std::chrono::year(2024) / 5 / 1) + std::chrono::hours(12 + run.number));
        Walker walker(server, frame);
        walker.includeFolder = run.includeFolder;
        for (auto& line : run.lines) {
            location = line.location;
            execute(walker, line.words);
        }
        if (!walker.ended && ServerManager::GetInst().isLoggedIn()) checkAgreement(walker);
        if (!walker.expectedWarnings.empty())
            fail("the expected warning \"{}\" isn't in the log", walker.expectedWarnings.front());
        if (!walker.ended && walker.server.pendingFaults)
            fail("a fault that a \"server\" command has set hasn't happened");
    } catch (const std::exception& failure) {
        fmt::print(stderr, "{}: {}\n", location, failure.what());
        return 1;
    }
    return 0;
}

std::string help() {
    std::string text;
    const auto add = [&](std::string_view usage, std::string_view description) {
        text += fmt::format("  {:<36}{}\n", usage, description);
    };
    for (auto commands : allCommands())
        for (auto& command : commands) add(command.usage, command.description);
    add("include NAME [TIMES]", "runs include/NAME.txt, which is beside the walk");
    add("restart", "ends game and server, and starts them an hour later with their saved data");
    add("end if sanitized", "ends the walk in builds for ./test asan and tsan, where the rest would take too long");
    return text;
}
}
