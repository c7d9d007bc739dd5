#pragma once
#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

using std::filesystem::path;

// Reports an error in the content as "file:line: reason". Packing continues to find further errors, and then fails.
void reportError(const path& file, int line, const std::string& reason);
bool hasErrors();

std::string readFile(const path& file);

// Throws if the file can't be written.
void writeFile(const path& file, std::string_view bytes);

// Returns all files below a folder, except the ones that editors create beside an open file.
std::vector<path> files(const path& folder);
