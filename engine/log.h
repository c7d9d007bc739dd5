#pragma once
#include <fmt/core.h>

#include <functional>
#include <string>

// Messages for developers. A test fails on any error or warning that it doesn't expect.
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

// Also passes everything that is logged to a listener, on the thread that logs it. There is only one such listener; an
// empty function removes it.
void listen(std::function<void(Level, const std::string&)> listener);
}
