#include "log.h"

#include <cstdio>
#include <mutex>
#include <vector>

namespace {
std::mutex mutex;
std::vector<const Log::Listener*>& listeners() {
    static auto* all = new std::vector<const Log::Listener*>;
    return *all;
}
}

void Log::write(Level level, const std::string& text) {
    static constexpr const char* prefixes[] = {"", "warning: ", "error: "};
    auto printable = text;  // without control characters, by which a server could command the terminal
    for (unsigned char before = 0; char& letter : printable) {
        const auto code = static_cast<unsigned char>(letter);
        const bool isControl = code < ' ' && letter != '\n' && letter != '\t';
        if (isControl || code == 0x7F || (before == 0xC2 && code < 0xA0)) letter = ' ';
        before = code;
    }
    std::lock_guard lock(mutex);
    std::fprintf(stderr, "%s%s\n", prefixes[static_cast<int>(level)], printable.c_str());
    for (const auto* listener : listeners()) listener->callback(level, text);
}

Log::Listener::Listener(Callback callback) : callback(std::move(callback)) {
    std::lock_guard lock(mutex);
    listeners().push_back(this);
}

Log::Listener::~Listener() {
    std::lock_guard lock(mutex);
    std::erase(listeners(), this);
}
