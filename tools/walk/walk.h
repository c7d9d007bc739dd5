#pragma once
#include <filesystem>
#include <functional>
#include <string>
#include <vector>

// A walk is a text file that tells what a player does and sees, a command a line. It fails with the first thing that is
// not as it says, and with any warning or error in the log of game or server that it did not announce.
namespace Walk {
using Words = std::vector<std::string>;
struct Line {
    std::string place;  // "file:12"
    Words words;
};

// From a start of the game to its end, or to the next "restart".
struct Run {
    int number = 0;
    std::vector<Line> lines = {};
    std::filesystem::path included = {};  // the folder of its includes
};
std::vector<Run> read(const std::filesystem::path& file);
std::vector<Run> monkeyRuns(unsigned seed, std::vector<Run> walk = {});  // far from the lobby when a walk leads there

// Plays against the stand-in server at this address. `frame` makes one frame, by default of 1/30 s, and says whether
// the game still runs. Gives the program's exit code.
int play(const Run& run, const std::string& server, const std::function<bool()>& frame);

std::string help();
}
