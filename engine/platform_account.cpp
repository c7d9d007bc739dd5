#include "platform_account.h"

#include "log.h"
#include "world.h"

namespace {
std::optional<std::string> standInAddress, current;
}

void PlatformAccount::standIn(std::optional<std::string> address) { standInAddress = std::move(address); }

void PlatformAccount::signIn(std::function<void(bool)> then) {
    World::post([then = std::move(then)] {
        current = standInAddress;
        then(signedIn());
    });
}

void PlatformAccount::signOut() { current.reset(); }
bool PlatformAccount::signedIn() { return current.has_value(); }
std::string PlatformAccount::address() { return current.value_or(""); }

// Not called by the game

void PlatformAccount::reportProgress(const std::string& achievement, int percent) {
    Log::note("the achievement {} is at {}%; it isn't reported, since desktops have no platform for achievements",
              achievement, percent);
}
