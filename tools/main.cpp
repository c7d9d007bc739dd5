#include <fmt/format.h>
#include <unistd.h>

#include <thread>

#include "app/frame_manager.h"
#include "data/string_manager.h"
#include "engine/assets.h"
#include "engine/device.h"
#include "engine/screen.h"
#include "engine/sound.h"
#include "engine/world.h"
#include "tools/walk.h"

namespace {
constexpr std::string_view languages[] = {"ko", "en", "fr", "de", "es", "pt", "it", "ja", "id", "th", "vi"};

struct Options {
    std::filesystem::path data, walk;
    std::string language;
    bool show = false;
};

void help() {
    fmt::print(
        "Hearthmarch\n\n"
        "  --language L    starts in another language: {}\n"
        "  --data DIR      keeps settings, accounts and logs there\n"
        "  --walk FILE     plays a walk, without a window\n"
        "  --show          plays it in a window, at the speed of a player\n\n"
        "A walk has a command on each line:\n{}",
        fmt::join(languages, " "), walkCommands);
}

// Nothing when the program is to end at once, with what was said about it.
std::optional<Options> read(int count, char** words) {
    Options options;
    for (int i = 1; i < count; ++i) {
        const std::string_view option = words[i];
        const auto value = [&] { return i + 1 < count ? words[++i] : ""; };
        if (option == "--data")
            options.data = value();
        else if (option == "--walk")
            options.walk = value();
        else if (option == "--language")
            options.language = value();
        else if (option == "--show")
            options.show = true;
        else if (option == "--help" || option == "-h")
            return help(), std::nullopt;
        else
            throw std::invalid_argument(fmt::format("there is no option {}; --help tells them", option));
    }
    if (!options.language.empty() &&
        std::find(std::begin(languages), std::end(languages), options.language) == std::end(languages))
        throw std::invalid_argument(
            fmt::format("there is no language {}: choose one of {}", options.language, fmt::join(languages, " ")));
    return options;
}

void start(const Options& options, const std::filesystem::path& save) {
    Assets::folders({}, save);
    const bool seen = options.walk.empty() || options.show;
    Screen::open({.window = seen});
    if (seen) Sound::open();
    World::scenes({"intro", "path", "title", "lobby", "load", "battle", "town", "warfare", "arena", "raid",
                   "guild_battle", "burning_crusade"});
    World::load(0);
    World::step(0);  // each start selects Japanese; another language takes its place before any text is read
    const auto language = std::find(std::begin(languages), std::end(languages), options.language);
    if (language != std::end(languages))
        CStringManager::GetInst().SelectLanguage(static_cast<Common::eStringType>(language - std::begin(languages)));
}

class Pace {
    using Time = std::chrono::steady_clock;

public:
    // Waits until the next frame is due; gives the seconds since the last one.
    float wait(int perSecond) {
        std::this_thread::sleep_until(
            last + std::chrono::duration_cast<Time::duration>(std::chrono::duration<double>(1.0 / perSecond)));
        const auto now = Time::now();
        return std::chrono::duration<float>(now - std::exchange(last, now)).count();
    }

private:
    Time::time_point last = Time::now();
};

bool frame(float seconds) {
    const bool open = Screen::events();
    World::step(seconds);
    Screen::draw();
    Screen::show();
    return open && !World::quitting();
}

int play(const Options& options) {
    start(options, options.data);
    Pace pace;
    while (frame(pace.wait(Device::frameRate()))) {
    }
    return 0;
}

// Each walk starts as on a new device.
int playWalk(const Options& options) {
    const auto save = std::filesystem::temp_directory_path() / fmt::format("hearthmarch-walk-{}", getpid());
    std::filesystem::remove_all(save);
    start(options, save);
    Pace pace;
    const int result = walk(options.walk, [&] {
        if (options.show) pace.wait(30);
        return frame(1.0f / 30);
    });
    std::filesystem::remove_all(save);
    return result;
}
}

int main(int count, char** words) {
    try {
        const auto options = read(count, words);
        if (!options) return 0;
        const int result = options->walk.empty() ? play(*options) : playWalk(*options);
        CFrameManager::GetInst().DestroyInst();
        Sound::close();
        Screen::close();
        return result;
    } catch (const std::exception& error) {
        fmt::print(stderr, "hearthmarch: {}\n", error.what());
        return 1;
    }
}
