#pragma once
#include <filesystem>
#include <functional>

// Plays a walk: a text file that tells what a player does and sees, a command a line. `frame` makes one frame of 1/30 s
// and says whether the game still runs. A walk fails with the first thing that is not as it says, and with any warning
// or error in the log that it did not announce. Gives the program's exit code.
int walk(const std::filesystem::path& file, const std::function<bool()>& frame);

extern const char* const walkCommands;  // for the help
