#pragma once
#include "log.h"

namespace Log {
// Receives everything that is logged while it exists, on the thread that logs it. The function must not log anything
// itself. There can be any number of these, besides the listener of Log::listen.
class Listener {
public:
    using Callback = std::function<void(Level, const std::string&)>;
    explicit Listener(Callback callback);
    ~Listener();
    Listener(const Listener&) = delete;

    const Callback callback;
};
}
