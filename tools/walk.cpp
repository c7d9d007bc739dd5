#include "tools/walk.h"

#include <fmt/format.h>

#include <fstream>
#include <iomanip>
#include <mutex>
#include <sstream>
#include <thread>

#include "app/frame_manager.h"
#include "engine/assets.h"
#include "engine/clock.h"
#include "engine/log.h"
#include "engine/random.h"
#include "engine/screen.h"
#include "engine/touch.h"
#include "engine/web.h"
#include "engine/world.h"
#include "ui/window_manager.h"

const char* const walkCommands =
    "  until NAME                 waits for a window, a scene (Frame_Title) or the end of the game (quit)\n"
    "  until no NAME              waits until a window has gone\n"
    "  tap [WINDOW] PATH          touches what lies there, as a finger does\n"
    "  expect WINDOW [PATH] [TEXT]\n"
    "  open WINDOW                opens a window of the window table\n"
    "  go SCENE                   changes the scene: Frame_Lobby\n"
    "  back                       the back key\n"
    "  wait SECONDS\n"
    "  pause MINUTES:SECONDS      leaves the game for so long\n"
    "  date YYYY-MM-DD            what the device's calendar says\n"
    "  shot NAME                  writes a picture into the folder shots beside the program\n"
    "  warns TEXT                 the log will have a warning or error with this text\n";

namespace {
using Words = std::vector<std::string>;

struct Failure {
    std::string why;
};
template <class... Args>
[[noreturn]] void fail(fmt::format_string<Args...> why, Args&&... args) {
    throw Failure{fmt::format(why, std::forward<Args>(args)...)};
}

constexpr int perSecond = 30, patience = 60 * perSecond;  // frames that a walk waits for anything

class Walk {
public:
    explicit Walk(const std::function<bool()>& frame) : makeFrame(frame) {
        Log::listen([this](Log::Level level, const std::string& text) {
            std::lock_guard lock(guard);
            if (level != Log::Level::note) said.push_back(text);
        });
    }
    ~Walk() { Log::listen({}); }

    void run(const Words& words) {
        const auto found = commands.find(words[0]);
        if (found == commands.end()) fail("there is no command \"{}\"", words[0]);
        if (words.size() - 1 < found->second.least) fail("{} needs more words", words[0]);
        (this->*found->second.run)({words.begin() + 1, words.end()});
        checkLog();
    }

    void end() {
        if (!announced.empty()) fail("the log never said \"{}\"", announced.front());
    }

private:
    struct Command {
        void (Walk::*run)(const Words&);
        std::size_t least;
    };
    static const std::map<std::string, Command> commands;

    void frame() {
        if (ended) fail("the game has ended");
        ended = !makeFrame();
        settle();
        checkLog();
    }

    // Everything outside the game that the frame has begun comes to an end before the next one.
    void settle() {
        using namespace std::chrono_literals;
        for (int i = 0; !Web::idle(); ++i) {
            if (i == 10'000) fail("a web call hangs");
            std::this_thread::sleep_for(1ms);
        }
    }

    template <class F>
    void waitFor(const std::string& what, F there) {
        for (int i = 0; !there(); ++i) {
            if (i == patience) fail("{} does not come; open are: {}", what, fmt::join(windows().MemOpenList, ", "));
            frame();
        }
    }

    static INGUIWinMgr& windows() { return INGUIWinMgr::GetInst(); }
    static CFrameManager& frames() { return CFrameManager::GetInst(); }

    void until(const Words& words) {
        const bool gone = words[0] == "no" && words.size() > 1;
        const auto& name = words[gone];
        const auto scene = std::find(std::begin(Common::sceneNames), std::end(Common::sceneNames), name);
        if (name == "quit") return waitFor(name, [&] { return ended; });
        waitFor(name, [&] {
            if (scene == std::end(Common::sceneNames)) return !windows().waiting() && windows().isOpen(name) != gone;
            return !frames().ChangingScene() &&
                   static_cast<int>(frames().GetNowSceneID()) == scene - std::begin(Common::sceneNames);
        });
    }

    // The last visible object at a path, as it lies on top.
    static Object* visible(Object& below, const std::string& path) {
        const auto& children = below.children();
        for (auto child = children.rbegin(); child != children.rend(); ++child) {
            if ((*child)->gone() || !(*child)->visible()) continue;
            if (auto* found = visible(**child, path)) return found;
            if (auto* found = (*child)->child(path); found && found->visible()) return found;
        }
        return nullptr;
    }

    static Object* find(const Words& words) {
        if (words.size() < 2) return visible(World::root(), words[0]);
        auto* window = windows().find(words[0]);
        auto* object = window && window->top() ? window->top()->child(words[1]) : nullptr;
        return object && object->visible() ? object : nullptr;
    }

    // Waits until nothing covers it any more.
    void tap(const Words& words) {
        waitFor("a touch on " + words.back(), [&] {
            auto* object = find(words);
            return object && Touch::tap(*object);
        });
        frame();
    }

    void expect(const Words& words) {
        if (words.size() < 2) return until(words);
        waitFor(words[1], [&] { return find(words); });
        if (words.size() < 3) return;
        const auto* label = find(words)->find<Label>();
        for (int i = 0; label && label->text() != words[2] && i < perSecond; ++i) frame();
        if (!label || label->text() != words[2])
            fail("{} says \"{}\", not \"{}\"", words[1], label ? label->text() : "", words[2]);
    }

    void open(const Words& words) {
        windows().OpenWindow(words[0]);
        until(words);
    }

    void go(const Words& words) {
        const auto scene = std::find(std::begin(Common::sceneNames), std::end(Common::sceneNames), words[0]);
        if (scene == std::end(Common::sceneNames)) fail("there is no scene {}", words[0]);
        CFrameManager::GetInst().ChangeSceneID(static_cast<Common::eSceneID>(scene - std::begin(Common::sceneNames)));
        until(words);
    }

    void back(const Words&) {
        Keys::press(Keys::Key::back);
        frame();
    }

    void wait(const Words& words) {
        for (int i = static_cast<int>(std::stof(words[0]) * perSecond); i > 0; --i) frame();
    }

    void pause(const Words& words) {
        int minutes = 0, seconds = 0;
        if (std::sscanf(words[0].c_str(), "%d:%d", &minutes, &seconds) != 2) fail("a pause reads 5:30");
        World::pause(true);
        Clock::date(Clock::date() + std::chrono::minutes(minutes) + std::chrono::seconds(seconds));
        World::pause(false);
        frame();
    }

    void date(const Words& words) {
        int year = 0, month = 0, day = 0;
        if (std::sscanf(words[0].c_str(), "%d-%d-%d", &year, &month, &day) != 3) fail("a date reads 2024-05-05");
        const auto noon = std::chrono::hours(12);
        Clock::date(std::chrono::sys_days(std::chrono::year(year) / month / day) + noon);
    }

    void shot(const Words& words) {
        frame();
        const auto folder = Assets::content().parent_path() / "shots";
        std::filesystem::create_directories(folder);
        Screen::draw();
        Screen::shot(folder / (words[0] + ".png"));
    }

    void warns(const Words& words) { announced.push_back(words[0]); }

    void checkLog() {
        std::vector<std::string> lines;
        {
            std::lock_guard lock(guard);
            lines.swap(said);
        }
        for (auto& line : lines) {
            const auto known = std::find_if(announced.begin(), announced.end(),
                                            [&](auto& text) { return line.find(text) != line.npos; });
            if (known == announced.end()) fail("the log says: {}", line);
            announced.erase(known);
        }
    }

    const std::function<bool()>& makeFrame;
    bool ended = false;
    std::mutex guard;
    std::vector<std::string> said, announced;  // what the log said since the last look; what it is still to say
};

const std::map<std::string, Walk::Command> Walk::commands{
    {"until", {&Walk::until, 1}}, {"tap", {&Walk::tap, 1}},     {"expect", {&Walk::expect, 1}},
    {"open", {&Walk::open, 1}},   {"go", {&Walk::go, 1}},       {"back", {&Walk::back, 0}},
    {"wait", {&Walk::wait, 1}},   {"pause", {&Walk::pause, 1}}, {"date", {&Walk::date, 1}},
    {"shot", {&Walk::shot, 1}},   {"warns", {&Walk::warns, 1}},
};

Words split(const std::string& line) {
    Words words;
    std::istringstream in(line);
    for (std::string word; in >> std::ws && in.peek() != '#' && in >> std::quoted(word);) words.push_back(word);
    return words;
}
}

int walk(const std::filesystem::path& file, const std::function<bool()>& frame) {
    std::ifstream in(file);
    int number = 0;
    try {
        if (!in) fail("there is no such walk");
        Random::seed(1);
        Clock::date(std::chrono::sys_days(std::chrono::year(2024) / 5 / 1) + std::chrono::hours(12));
        Walk walk(frame);
        for (std::string line; ++number, std::getline(in, line);)
            if (const auto words = split(line); !words.empty()) walk.run(words);
        walk.end();
    } catch (const Failure& failure) {
        fmt::print(stderr, "{}:{}: {}\n", file.string(), number, failure.why);
        return 1;
    }
    return 0;
}
