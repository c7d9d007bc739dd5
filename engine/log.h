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

// Receives everything that is logged while it exists, on the thread that logs it. The function must not log anything
// itself.
class Listener {
public:
    using Callback = std::function<void(Level, const std::string&)>;
    explicit Listener(Callback callback);
    ~Listener();
    Listener(const Listener&) = delete;

    const Callback callback;
};
}
