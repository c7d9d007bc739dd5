#pragma once
#include <filesystem>
#include <functional>
#include <string>
#include <vector>

// A walk is a text file that says what a player does and sees, with one command per line. It fails at the first command
// that can't be carried out or isn't true, and at any warning or error in the log of game or server that it didn't
// announce.
namespace Walk {
using Words = std::vector<std::string>;
struct Line {
    std::string location;  // "file:12"
    Words words;
};

// From a start of the game to its end, or to the next "restart".
struct Run {
    int number = 0;
    std::vector<Line> lines = {};
    std::filesystem::path includeFolder = {};
};
std::vector<Run> read(const std::filesystem::path& file);
// The monkey plays alone, or starts at a random line of a walk, which can lead it far from the lobby.
std::vector<Run> monkeyRuns(unsigned seed, std::vector<Run> walk = {});

// Plays against the stand-in server at this address. `frame` runs one frame, usually of 1/30 s, and returns whether the
// game is still running. Returns the program's exit code.
int play(const Run& run, const std::string& server, const std::function<bool()>& frame);

std::string help();
}
