#pragma once
#include "log.h"

namespace Log {
// Hears everything that is written, on the thread that writes it, for as long as it lives. It may not write by itself.
// There can be any number, beside the one of Log::listen.
class Listener {
public:
    using Hears = std::function<void(Level, const std::string&)>;
    explicit Listener(Hears hears);
    ~Listener();
    Listener(const Listener&) = delete;

    const Hears hears;
};
}
