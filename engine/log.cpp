#include "log.h"

#include <cstdio>
#include <mutex>
#include <set>

namespace {
std::mutex guard;
std::function<void(Log::Level, const std::string&)> heard;
}

void Log::write(Level level, const std::string& text) {
    static constexpr const char* heads[] = {"", "warning: ", "error: "};
    std::lock_guard lock(guard);
    std::fprintf(stderr, "%s%s\n", heads[static_cast<int>(level)], text.c_str());
    if (heard) heard(level, text);
}

void Log::listen(std::function<void(Level, const std::string&)> listener) {
    std::lock_guard lock(guard);
    heard = std::move(listener);
}

void notBuiltYet(const char* what) {
    static std::set<std::string, std::less<>> told;
    if (told.contains(what)) return;  // some are reached in every frame
    told.insert(what);
    Log::note("not built yet: {}", what);
}
