#pragma once
#include <fmt/core.h>

#include <functional>
#include <string>

// What the game tells its developers. An error or a warning that no test announced fails the test.
namespace Log {
enum class Level { note, warning, error };

void write(Level level, const std::string& text);

template <class... Args>
void note(fmt::format_string<Args...> text, Args&&... args) {
    write(Level::note, fmt::vformat(text, fmt::make_format_args(args...)));
}
template <class... Args>
void warning(fmt::format_string<Args...> text, Args&&... args) {
    write(Level::warning, fmt::vformat(text, fmt::make_format_args(args...)));
}
template <class... Args>
void error(fmt::format_string<Args...> text, Args&&... args) {
    write(Level::error, fmt::vformat(text, fmt::make_format_args(args...)));
}

// Everything written also goes to the listener, on the thread that wrote it. One listener at a time; empty removes it.
void listen(std::function<void(Level, const std::string&)> listener);
}
