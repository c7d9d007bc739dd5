#pragma once
#include <filesystem>

// Loads all tables and texts from built content. For programs that don't use the game's own loader.
bool loadData(const std::filesystem::path& content);
