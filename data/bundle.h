#pragma once
#include <filesystem>
#include <optional>
#include <string>

struct zip;

// A bundle file: a zip of assets.
class Bundle {
public:
    explicit Bundle(const std::filesystem::path& file);
    ~Bundle();
    Bundle(const Bundle&) = delete;

    std::optional<std::string> bytes(const std::string& asset) const;

private:
    zip* zip_;
};

// Reads all tables and texts of built content, for programs that do without the game's own loader.
bool loadData(const std::filesystem::path& content);
