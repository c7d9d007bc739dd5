#pragma once
#include <filesystem>
#include <functional>
#include <string>
#include <vector>

// A walk is a text file that says what a player does and sees, with one command per line. It fails at the first command
// that can't be executed, at the first check that isn't met, and at any warning or error in the log of game or server
// that it didn't announce.
namespace Walk {
using Words = std::vector<std::string>;
struct Line {
    std::string location;  // "file:12"
    Words words;
};

// The part of a walk that one start of the game plays. Each command "restart" begins a new run.
struct Run {
    int number = 0;  // 0 for the first run; also sets the server's random seed and the hour at which the run begins
    std::vector<Line> lines = {};
    std::filesystem::path includeFolder = {};
};
std::vector<Run> read(const std::filesystem::path& file);
// Returns the runs in which the monkey plays. If a walk is given, the monkey takes over at a random line of it.
std::vector<Run> monkeyRuns(unsigned seed, std::vector<Run> walk = {});

// Plays against the stand-in server at this address. `frame` runs one frame, usually of 1/30 s, and returns whether the
// game is still running. Returns the program's exit code.
int play(const Run& run, const std::string& server, const std::function<bool()>& frame);

std::string help();
}
