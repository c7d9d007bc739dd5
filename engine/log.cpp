#include "log_listener.h"

#include <cstdio>
#include <mutex>
#include <vector>

namespace {
std::mutex guard;
std::function<void(Log::Level, const std::string&)> heard;
std::vector<const Log::Listener*>& others() {
    static auto* all = new std::vector<const Log::Listener*>;
    return *all;
}
}

void Log::write(Level level, const std::string& text) {
    static constexpr const char* heads[] = {"", "warning: ", "error: "};
    auto seen = text;  // without control characters, by which a server could command the terminal
    for (unsigned char before = 0; char& letter : seen) {
        const auto code = static_cast<unsigned char>(letter);
        const bool low = code < ' ' && letter != '\n' && letter != '\t';
        if (low || code == 0x7F || (before == 0xC2 && code < 0xA0)) letter = ' ';
        before = code;
    }
    std::lock_guard lock(guard);
    std::fprintf(stderr, "%s%s\n", heads[static_cast<int>(level)], seen.c_str());
    if (heard) heard(level, text);
    for (const auto* other : others()) other->hears(level, text);
}

Log::Listener::Listener(Hears hears) : hears(std::move(hears)) {
    std::lock_guard lock(guard);
    others().push_back(this);
}

Log::Listener::~Listener() {
    std::lock_guard lock(guard);
    std::erase(others(), this);
}

void Log::listen(std::function<void(Level, const std::string&)> listener) {
    std::lock_guard lock(guard);
    heard = std::move(listener);
}
