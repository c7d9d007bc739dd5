#pragma once
#include <charconv>
#include <optional>
#include <string>
#include <vector>

// Small text files in the save folder.
namespace TextFile {
bool exists(const std::string& name);

// Its lines, however they end, without the mark of UTF-8. Nothing when there is none, or when it can't be read or is no
// text: such a file is kept under another name, so that the next write doesn't destroy it.
std::optional<std::vector<std::string>> read(const std::string& name);

// Whole, or not at all. A file that takes another's place begins with the mark of UTF-8.
bool write(const std::string& name, const std::string& text);

// Keeps a file that was not understood under another name.
void setAside(const std::string& name);

// A whole number and nothing else.
template <class Number>
std::optional<Number> number(std::string_view text) {
    Number value{};
    const auto end = text.data() + text.size();
    const auto [rest, fault] = std::from_chars(text.data(), end, value);
    if (fault != std::errc() || rest != end) return {};
    return value;
}
}
