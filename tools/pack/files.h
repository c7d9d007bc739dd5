#pragma once
#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

using std::filesystem::path;

// Wrong content: "file:line: reason". Packing goes on to find the next fault, and then fails.
void complain(const path& file, int line, const std::string& reason);
bool complained();

std::string readFile(const path& file);

// Throws when that fails.
void writeFile(const path& file, std::string_view bytes);

// All files below a folder, but for those that an editor keeps beside the one that is open.
std::vector<path> files(const path& folder);
