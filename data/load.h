#pragma once
#include <filesystem>

// Reads all tables and texts of built content, for programs that do without the game's own loader.
bool loadData(const std::filesystem::path& content);
