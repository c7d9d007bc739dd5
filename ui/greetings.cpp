#include "ui/greetings.h"

#include <fmt/core.h>

#include "engine/prefs.h"

int nextGreeting(std::initializer_list<int> texts) {
    const auto key = fmt::format("Greeting{}", *texts.begin());
    const auto place = static_cast<std::size_t>(Prefs::get(key, 0)) % texts.size();
    Prefs::set(key, static_cast<int>(place + 1));
    return texts.begin()[place];
}
