#pragma once
#include <optional>
#include <string>
#include <vector>

// Small text files in the save folder.
namespace TextFile {
bool exists(const std::string& name);

// Returns the lines of a file, with any kind of line ending, and without the byte order mark. Returns nothing if the
// file is missing, unreadable or no text; in the last two cases it is renamed, to keep it from being overwritten.
std::optional<std::vector<std::string>> read(const std::string& name);

// Writes a file completely or not at all. If it replaces another, it begins with a byte order mark.
bool write(const std::string& name, const std::string& text);

// Renames a file that can't be understood: ".damaged" is added to its name.
void setAside(const std::string& name);
}
