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

void take(const std::filesystem::path& file, const std::filesystem::path& included, std::vector<Run>& runs, int depth) {
    std::ifstream in(file);
    if (!in) fail("there is no walk {}", file.string());
    if (depth > 8) fail("{} includes itself", file.string());
    int number = 0;
    for (std::string line; std::getline(in, line);) {
        ++number;
        const auto words = split(line);
        if (words == Words{"restart"})
            runs.push_back({static_cast<int>(runs.size()), {}, included});
        else if (words.size() >= 2 && words[0] == "include")
            for (int times = words.size() > 2 ? std::stoi(words[2]) : 1; times > 0; --times)
                take(included / (words[1] + ".txt"), included, runs, depth + 1);
        else if (!words.empty())
            runs.back().lines.push_back({fmt::format("{}:{}", file.string(), number), words});
    }
    if (in.bad()) fail("{} can't be read", file.string());  // opening a folder succeeds, reading doesn't
}
}

std::array<std::span<const Command>, 6> allCommands() {
    return {screenCommands(), choiceCommands(), windowCommands(), serverCommands(), otherCommands(), lessonCommands()};
}

void obey(Walker& walker, const Words& words) {
    for (auto commands : allCommands())
        for (auto& command : commands)
            if (command.run && command.usage.substr(0, command.usage.find(' ')) == words[0]) {
                if (words.size() <= command.least) fail("it reads: {}", command.usage);
                command.run(walker, {words.begin() + 1, words.end()});
                return walker.checkLog();
            }
    fail("there is no command \"{}\"", words[0]);
}

Walker::Walker(const std::string& serverAddress, const std::function<bool()>& frame)
    : server(serverAddress), makeFrame(frame) {
    Log::listen([this](Log::Level level, const std::string& text) {
        const std::lock_guard lock(guard);
        (level == Log::Level::note ? notes : said).push_back(text);
    });
    Inspection::start();
}

Walker::~Walker() {
    Inspection::stop();
    Log::listen({});
}

bool Walker::mentioned(const std::string& part) {
    const std::lock_guard lock(guard);
    return std::ranges::any_of(notes, [&](auto& note) { return note.find(part) != note.npos; });
}

void Walker::frame() {
    if (ended) fail("the game has ended");
    ended = !makeFrame();
    Inspection::look(World::root());
    checkPayments();
    server.frame();
    checkLog();
    for (std::size_t i = 0; i < habits.size(); ++i) {
        const auto habit = habits[i];  // an act may take several frames; meanwhile, the habits before it go on
        if (std::exchange(habit->busy, true)) break;
        const bool acted = habit->act();
        habit->busy = false;
        if (acted) {
            lastDeed = Clock::realNow();
            break;
        }
    }
}

void Walker::include(const std::string& name) {
    std::vector<Run> runs(1);
    take(included / (name + ".txt"), included, runs, 0);
    for (auto& line : runs.at(0).lines) try {
            obey(*this, line.words);
        } catch (const std::exception& failure) {
            fail("{}: {}", line.place, failure.what());
        }
}

void Walker::wait(float seconds) {
    const double end = Clock::realNow() + (std::floor(seconds * perSecond) - 0.5) / perSecond;
    while (Clock::realNow() < end) frame();
}

void Walker::waitFor(const std::string& what, const std::function<bool()>& there, int minutes) {
    lastDeed = Clock::realNow();
    for (int i = 0; !there(); ++i) {
        if (minutes > 1 && Clock::realNow() - lastDeed > 300)
            fail("{}: no habit helps; open are: {}", what, fmt::join(windows().MemOpenList, ", "));
        if (i == minutes * 60 * perSecond)
            fail("{} does not come; open are: {}", what, fmt::join(windows().MemOpenList, ", "));
        frame();
    }
}

void Walker::checkLog() {
    auto lines = std::exchange(server.complaints, {});
    {
        const std::lock_guard lock(guard);
        lines.insert(lines.end(), said.begin(), said.end());
        said.clear();
    }
    for (auto& line : lines) {
        const auto inLine = [&](auto& text) { return line.find(text) != line.npos; };
        if (std::ranges::any_of(excused, inLine)) continue;
        const auto known = std::ranges::find_if(announced, inLine);
        if (known == announced.end()) fail("the log says: {}", line);
        announced.erase(known);
    }
}

std::vector<Run> read(const std::filesystem::path& file) {
    const auto included = file.parent_path() / "include";
    std::vector<Run> runs{{.included = included}};
    take(file, included, runs, 0);
    return runs;
}

int play(const Run& run, const std::string& server, const std::function<bool()>& frame) {
    std::string place = "at the start";
    try {
        Random::seed(1);
        Clock::date(std::chrono::sys_days(std::chrono::year(2024) / 5 / 1) + std::chrono::hours(12 + run.number));
        Walker walker(server, frame);
        walker.included = run.included;
        for (auto& line : run.lines) {
            place = line.place;
            obey(walker, line.words);
        }
        if (!walker.ended && ServerManager::GetInst().connected()) checkAgreement(walker);
        if (!walker.announced.empty()) fail("the log never said \"{}\"", walker.announced.front());
        if (!walker.ended && walker.server.faultsToCome) fail("a fault of the server never came about");
    } catch (const std::exception& failure) {
        fmt::print(stderr, "{}: {}\n", place, failure.what());
        return 1;
    }
    return 0;
}

std::string help() {
    std::string text;
    const auto add = [&](std::string_view usage, std::string_view does) {
        text += fmt::format("  {:<36}{}\n", usage, does);
    };
    for (auto commands : allCommands())
        for (auto& command : commands) add(command.usage, command.does);
    add("include NAME [TIMES]", "the lines of include/NAME.txt beside the walk");
    add("restart", "game and server start anew, an hour later, with what they saved");
    return text;
}
}
