#include "device.h"

#include <SDL.h>
#include <sys/utsname.h>

#include <cstdlib>

#include "log.h"

namespace {
int framesPerSecond = 60;

// Returns the language or the country from a locale such as "en_GB.UTF-8".
std::string locale(bool country) {
    for (auto* name : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (const char* set = std::getenv(name); set && *set) {
            const std::string text = std::string(set).substr(0, std::string(set).find_first_of(".@"));
            const auto underscore = text.find('_');
            if (underscore != text.npos) return country ? text.substr(underscore + 1) : text.substr(0, underscore);
        }
    return country ? "JP" : "ja";
}
}

std::string Device::model() { return SDL_GetPlatform(); }
std::string Device::system() {
    utsname names{};
    return uname(&names) == 0 ? std::string(names.sysname) + " " + names.release : model();
}
std::string Device::country() { return locale(true); }
std::string Device::language() { return locale(false); }
int Device::memory() { return SDL_GetSystemRAM(); }

std::string Device::clipboard() {
    char* text = SDL_GetClipboardText();
    const std::string copy = text ? text : "";
    SDL_free(text);
    return copy;
}
void Device::clipboard(const std::string& text) { SDL_SetClipboardText(text.c_str()); }

void Device::frameRate(int perSecond) { framesPerSecond = std::max(1, perSecond); }
int Device::frameRate() { return framesPerSecond; }
void Device::vibrate() {}  // desktops can't

std::string Device::setting(const std::string& name) {
    const char* set = std::getenv(("HEARTHMARCH_" + name).c_str());
    return set ? set : "";
}

// Only the app stores of phones know where an installation came from.
void Device::startAttribution(const std::string& key, const std::string& application, const std::string&) {
    if (!key.empty())
        Log::note(
            "the advertisement that led to the installation of {} is unknown: desktops have no app store that tells it",
            application);
}
