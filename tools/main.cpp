#include <fmt/format.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <fstream>
#include <random>
#include <thread>

#include "app/build_setting.h"
#include "app/frame_manager.h"
#include "data/string_manager.h"
#include "engine/assets.h"
#include "engine/device.h"
#include "engine/screen.h"
#include "engine/sound.h"
#include "engine/world.h"
#include "net/server_manager.h"
#include "player/player_manager.h"
#include "tools/stand_in.h"
#include "tools/walk/walk.h"
#include "ui/window_manager.h"

namespace {
constexpr std::string_view languages[] = {"ko", "en", "fr", "de", "es", "pt", "it", "ja", "id", "th", "vi"};

struct Options {
    std::filesystem::path data, walk;
    std::string monkey, language, web, newPlayer = "raw";
    unsigned uneven = 0;
    bool show = false;

    bool isInteractive() const { return walk.empty() && monkey.empty(); }
};

void help() {
    fmt::print(
        "Hearthmarch, an online role-playing strategy game. Without options, it starts with a server of its own.\n\n"
        "  --language L    the language at the start: {}\n"
        "  --data DIR      the folder for accounts, settings and logs; default: ~/.local/share/hearthmarch\n"
        "  --web ADDRESS   connects to another server, such as localhost:8100. Use another --data for each further\n"
        "                  server: a server is told the account that is stored there.\n"
        "  --new-player N  where a new player begins on the game's own server:\n"
        "                    raw            with the prologue and the first battle (the default)\n"
        "                    prologue       with the prologue, and then in the lobby\n"
        "                    newcomer       in the lobby\n"
        "                    past-tutorial  in the lobby, without the gifts for newcomers\n"
        "  --help          prints this help\n\n"
        "For tests. A walk is a file that says what a player does and sees.\n\n"
        "  --walk FILE     plays this walk, without a window and as fast as possible\n"
        "  --monkey SEED   taps at random while the connection breaks, without a window; a range such as 1-20 plays\n"
        "                  with each of these seeds. With --walk, it first plays a part of the walk.\n"
        "  --show          shows the walk or the monkey in a window, at normal speed\n"
        "  --uneven SEED   plays the walk or the monkey with frames of random length, as on a busy machine\n\n"
        "These are the commands of a walk, one on each line. PATH is the path of an object in a window's layout.\n\n{}",
        fmt::join(languages, " "), Walk::help());
}

// Returns nothing if the program should end at once, as after --help.
std::optional<Options> parseArguments(int count, char** arguments) {
    Options options;
    for (int i = 1; i < count; ++i) {
        const std::string_view option = arguments[i];
        const auto value = [&] {
            if (++i == count || !*arguments[i] || std::string_view(arguments[i]).starts_with("--"))
                throw std::invalid_argument(fmt::format("{} needs a value; see --help", option));
            return arguments[i];
        };
        if (option == "--data")
            options.data = value();
        else if (option == "--walk")
            options.walk = value();
        else if (option == "--monkey")
            options.monkey = value();
        else if (option == "--language")
            options.language = value();
        else if (option == "--web")
            options.web = value();
        else if (option == "--new-player")
            options.newPlayer = value();
        else if (option == "--uneven") {
            options.uneven = std::atoi(value());
            if (!options.uneven) throw std::invalid_argument("--uneven needs a number from 1 on");
        } else if (option == "--show")
            options.show = true;
        else if (option == "--help" || option == "-h") {
            help();
            return std::nullopt;
        } else
            throw std::invalid_argument(fmt::format("there is no option {}; see --help", option));
    }
    if (!options.web.empty() && !options.isInteractive())
        throw std::invalid_argument("--web can't be used with --walk or --monkey, which start a server of their own");
    if (!options.language.empty() &&
        std::find(std::begin(languages), std::end(languages), options.language) == std::end(languages))
        throw std::invalid_argument(
            fmt::format("there is no language \"{}\": choose one of {}", options.language, fmt::join(languages, " ")));
    return options;
}

// Starts the stand-in server, which is in the same folder as this program and keeps its users in the save folder.
StandIn startServer(std::vector<std::string> options) {
    options.insert(options.end(), {"--data", Assets::saveFolder() / "server"});
    return {Assets::contentFolder().parent_path() / "server", std::move(options)};
}

void startGame(const Options& options, std::string web) {
    if (web.find("://") == web.npos) web.insert(0, "http://");
    if (!web.ends_with('/')) web += '/';
    ServerManager::GetInst().MemWebServer[0] = web + "in/";
    ServerManager::GetInst().MemWebServer[1] = web + "jp/";
    std::ranges::fill(ServerManager::GetInst().MemBazzoAdress, web);
    std::ranges::fill(ServerManager::GetInst().MemBazzoHome, web.substr(0, web.size() - 1));
    const bool visible = options.isInteractive() || options.show;
    if (!Screen::open({.window = visible}))
        throw std::runtime_error(
            "the window can't be opened: the game needs a desktop. Walks work without one (--walk)");
    if (visible) Sound::open();
    World::scenes({"intro", "path", "title", "lobby", "load", "battle", "town", "warfare", "arena", "raid",
                   "guild_battle", "burning_crusade"});
    World::load(0);
    World::step(0);  // in this frame StartMain selects Japanese, so the chosen language must be selected after it
    const auto language = std::find(std::begin(languages), std::end(languages), options.language);
    if (language != std::end(languages))
        CStringManager::GetInst().SelectLanguage(static_cast<Common::eStringType>(language - std::begin(languages)));
}

class Pace {
public:
    // Waits until the next frame is due. Sleeping always takes slightly too long. If that added up, a display with the
    // same frame rate would show one frame twice every few seconds.
    void wait(int perSecond) {
        const double due = frameStart + 1.0 / perSecond;
        std::this_thread::sleep_for(std::chrono::duration<double>(due - now()));
        frameStart = std::max(due, now() - 0.002);
    }
    // Returns the seconds since the last call.
    float elapsed() {
        const double before = std::exchange(last, now());
        return static_cast<float>(last - before);
    }

private:
    static double now() {  // also counts while the machine is asleep
        timespec time;
        clock_gettime(CLOCK_BOOTTIME, &time);
        return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
    }
    double frameStart = now(), last = now();
};

bool runFrame(float seconds, bool drawn = true, float waited = 0) {
    World::advance(seconds, waited);
    if (drawn) {
        Screen::draw();
        Screen::present();
    }
    return !World::quitting();
}

void shutDown() {
    windows().ALLCloseWindow();  // so that an edited formation is saved
    CFrameManager::GetInst().DestroyInst();
    Screen::close();
    Sound::close();  // last, since the music fades out after the window has closed
}

// Allows the player to use cheats on the server that the game has started.
void allowCheats(StandIn& server) {
    const bool allowed = CBuildSettingManger::GetInst().GetBuildType() == Common::eBuildType::Develop;
    if (allowed) server.allowCheats(player().userpk);
}

void play(const Options& options, const std::string& web, StandIn* server = nullptr) {
    startGame(options, web);
    Pace pace;
    const auto next = [&] {
        pace.wait(Device::frameRate());
        if (!Screen::events()) return false;  // waits while the window is minimised
        return runFrame(pace.elapsed(), true, Screen::waited());
    };
    while (next())
        if (server) {
            server->restartIfDead();
            allowCheats(*server);
        }
    shutDown();
}

// Fails if the save folder can't be written, since the account would be lost, or if a file in it can't be read, since
// it would count as damaged.
void requireSaveFolder() {
    const auto& folder = Assets::saveFolder();
    if (folder.empty() || access((folder / "").c_str(), W_OK) != 0)
        throw std::runtime_error(fmt::format("{} can't be written: name another folder with --data",
                                             folder.empty() ? "the home folder" : folder.string()));
    std::error_code none;
    for (auto& file : std::filesystem::directory_iterator(folder, none)) {
        if (!file.is_regular_file(none)) continue;
        std::ifstream bytes(file.path());
        bytes.peek();
        if (!bytes.is_open() || bytes.bad())
            throw std::runtime_error(
                fmt::format("{} can't be read: it belongs to another user, or the disk fails", file.path().string()));
    }
}

int play(const Options& options) {
    Assets::setFolders({}, options.data);
    requireSaveFolder();
    if (options.web.empty()) {
        auto server = startServer({"--new-player", options.newPlayer});
        play(options, server.address(), &server);
    } else {
        // Another server gets a folder of its own. Its account and patches would replace those of the player's own
        // game.
        if (options.data.empty()) {
            Assets::setFolders({}, Assets::saveFolder() / "elsewhere");
            requireSaveFolder();
        }
        play(options, options.web);
    }
    return 0;
}

// Durations of a walk's frames in seconds. They are all the same, or, with a seed, irregular as on a busy machine.
class FrameDurations {
public:
    explicit FrameDurations(unsigned seed) : even(seed == 0), dice(seed) {}
    float next() {
        if (even) return 1.0f / 30;
        const auto roll = dice() % 100;
        return (roll == 0 ? 0 : roll < 4 ? 100 + dice() % 800 : 4 + dice() % 37) / 1000.f;
    }

private:
    bool even;
    std::mt19937 dice;
};

int play(const Options& options, const Walk::Run& run) {
    auto server = startServer({"--in-step", "--seed", std::to_string(run.number)});
    startGame(options, server.address());
    Pace pace;
    FrameDurations frames(options.uneven);
    int count = 0;
    const int result = Walk::play(run, server.address(), [&] {
        if (options.show) pace.wait(30);
        allowCheats(server);
        const bool drawn = options.show || ++count % 30 == 0;  // a few drawn frames are enough to find errors
        return Screen::events() && runFrame(frames.next(), drawn);
    });
    shutDown();
    return server.stop() ? result : 1;
}

// Each walk starts as on a new device. All runs but the last have a process of their own, so that the next run finds
// nothing but their files.
int playWalk(const Options& options, const std::vector<Walk::Run>& runs) {
    const auto save = std::filesystem::temp_directory_path() / fmt::format("hearthmarch-walk-{}", getpid());
    std::filesystem::remove_all(save);
    Assets::setFolders({}, save);
    int status = 0;
    for (auto run = runs.begin(); status == 0 && run != runs.end(); ++run) {
        if (&*run == &runs.back())
            status = play(options, *run);
        else if (const auto child = fork(); child == 0)
            return play(options, *run);
        else if (child < 0 || waitpid(child, &status, 0) != child)
            status = 1;
    }
    std::filesystem::remove_all(save);
    return status != 0;
}

// Each seed has a process of its own, so that a crash is reported like any other fault. Without --language, even
// seeds play in English.
int playMonkey(Options options) {
    unsigned first = 0, last = 0;
    const int parsed = std::sscanf(options.monkey.c_str(), "%u-%u", &first, &last);
    if (parsed == 1) last = first;
    if (parsed < 1 || last < first) throw std::invalid_argument("--monkey needs a number, or a range such as 1-20");
    const auto walk = options.walk.empty() ? std::vector<Walk::Run>{} : Walk::read(options.walk);
    const auto walkOption = options.walk.empty() ? "" : fmt::format("--walk {} ", options.walk.string());
    std::string commands;
    for (std::uint64_t seed = first; seed <= last; ++seed) {
        const auto language = !options.language.empty() ? options.language : seed % 2 ? "ja" : "en";
        const auto child = fork();
        if (child == 0) {
            options.language = language;
            return playWalk(options, Walk::monkeyRuns(seed, walk));
        }
        if (int status = 0; child < 0 || waitpid(child, &status, 0) != child || status != 0)
            commands += fmt::format("  ./play {}--monkey {} --language {} --show\n", walkOption, seed, language);
    }
    if (!commands.empty())
        fmt::print(stderr, "The monkey has found faults. These commands repeat them in a window:\n{}", commands);
    return !commands.empty();
}
}

int main(int count, char** arguments) {
    std::signal(SIGPIPE, SIG_IGN);
    // If the terminal is closed, the game ends as if its window had been closed. SDL does this for SIGTERM, but not for
    // SIGHUP.
    const auto closeWindow = [](int) { std::raise(SIGTERM); };
    if (std::signal(SIGHUP, closeWindow) == SIG_IGN) std::signal(SIGHUP, SIG_IGN);  // after nohup, it stays ignored
    try {
        const auto options = parseArguments(count, arguments);
        if (!options) return 0;
        if (options->isInteractive()) return play(*options);
        return options->monkey.empty() ? playWalk(*options, Walk::read(options->walk)) : playMonkey(*options);
    } catch (const std::exception& error) {
        fmt::print(stderr, "hearthmarch: {}\n", error.what());
        return 1;
    }
}
