// The commands of a walk for what the player does and sees.
#include "app/build_setting.h"
#include "app/frame_manager.h"
#include "battle/engine/frame_battle.h"
#include "data/string_manager.h"
#include "data/tables.h"
#include "engine/assets.h"
#include "engine/camera.h"
#include "engine/clock.h"
#include "engine/platform_account.h"
#include "engine/screen.h"
#include "engine/touch.h"
#include "engine/web.h"
#include "engine/world.h"
#include "player/player_manager.h"
#include "start/start_main.h"
#include "tools/walk/walker.h"
#include "ui/window_manager.h"

namespace Walk {
namespace {
bool japanese() { return CStringManager::GetInst().GetLanguageSet() == Common::eStringType::ja; }

std::optional<Common::eSceneID> sceneNamed(const std::string& name) {
    const auto found = std::ranges::find(Common::sceneNames, name);
    if (found == std::end(Common::sceneNames)) return {};
    return static_cast<Common::eSceneID>(found - std::begin(Common::sceneNames));
}

// Finds an object by WINDOW, PATH, or both. The window "-" is the whole screen.
Object* find(const Words& words) {
    if (words.size() < 2 && windows().isOpen(words[0])) return windows().find(words[0])->top();
    if (words.size() < 2) return World::findVisible(words[0]);
    if (words[0] == "-") return World::findVisible(words[1]);
    auto* window = windows().find(words[0]);
    auto* object = window && window->top() ? window->top()->child(words[1]) : nullptr;
    return object && object->visible() ? object : nullptr;
}

void until(Walker& walker, const Words& words) {
    const bool gone = words[0] == "no" && words.size() > 1;
    const auto& name = words[gone];
    const auto scene = sceneNamed(name);
    if (words.size() > 1 && (name == "level" || name == "won")) {
        const int wanted = std::stoi(words[1]);
        const auto reached = [&] {
            if (name == "level") return std::cmp_greater_equal(player().Level, wanted);
            return std::ranges::any_of(player().MemClearDungoenData,
                                       [&](auto& one) { return one.second.MapID == wanted; });
        };
        return walker.waitFor(name == "level" ? "level " + words[1] : "a win in stage " + words[1], reached, 600);
    }
    if (name == "idle") {
        constexpr double rest = 5;  // longer than a change of the scene
        return walker.waitFor(
            "the habits to rest",
            [&] { return !IFrameBattle::current() && Clock::realNow() - walker.lastHabitTime > rest; }, 60);
    }
    walker.waitFor(gone ? name + " to close" : name, [&] {
        if (name == "quit") return walker.ended;
        if (scene) return !frames().ChangingScene() && frames().GetNowSceneID() == *scene;
        return !windows().waiting() && windows().isOpen(name) != gone;
    });
}

// Waits until the object is no longer covered.
void tap(Walker& walker, const Words& words) {
    walker.waitFor(words.back() + " to become tappable", [&] {
        auto* object = find(words);
        return object && Touch::tap(*object);
    });
    walker.frame();
}

// Both taps reach the game in the same frame.
void twice(Walker& walker, const Words& words) {
    walker.waitFor(words.back() + " to become tappable", [&] {
        auto* object = find(words);
        return object && Touch::tap(*object) && Touch::tap(*object);
    });
    walker.frame();
}

// Reads [WINDOW] PATH [does NAME].
void whenever(Walker& walker, const Words& words) {
    const bool hasInclude = words.size() > 2 && words.end()[-2] == "does";
    const Words where(words.begin(), words.end() - (hasInclude ? 2 : 0));
    const auto act = [&walker, where, name = hasInclude ? words.back() : ""] {
        auto* object = find(where);
        const bool covered = object && object->touch() && !Touch::reach(*object);
        if (!object || (!name.empty() && covered)) return false;
        if (name.empty()) return Touch::tap(*object);
        walker.include(name);
        return true;
    };
    walker.habits.push_back(std::make_shared<Walker::Habit>(Walker::Habit{act}));
}

void forget(Walker& walker, const Words&) { walker.habits.clear(); }

vec2 centreOf(Object& object) { return Camera::of(object)->toScreen(object.worldPlace()); }

void hold(Walker& walker, const Words& words) {
    const Words where{words[0], words[1]};
    walker.waitFor(words[1] + " to become tappable", [&] {
        auto* object = find(where);
        return object && Touch::under(centreOf(*object)) == object;
    });
    const vec2 at = centreOf(*find(where));
    Touch::down(0, at);
    walker.wait(words.size() > 2 ? std::stof(words[2]) : 1.2f);
    Touch::up(0, at);
    walker.frame();
}

// Drags from the centre of the object for a third of a second. The finger is lifted while it is still moving.
void drag(Walker& walker, const Words& words) {
    const Words where{words[0], words[1]};
    vec2 distance;
    if (std::sscanf(words[2].c_str(), "%f,%f", &distance.x, &distance.y) != 2)
        fail("the distance must be X,Y, such as 0,400");
    distance.y = -distance.y;
    for (int times = words.size() > 3 ? std::stoi(words[3]) : 1; times > 0; --times) {
        walker.waitFor(words[1], [&] { return find(where); });
        const vec2 from = centreOf(*find(where));
        constexpr int frames = Walker::perSecond / 3;
        Touch::down(0, from);
        for (int i = 1; i <= frames; ++i) {
            Touch::move(0, from + distance * (float(i) / frames));
            walker.frame();
        }
        Touch::up(0, from + distance);
        walker.frame();
    }
}

void type(Walker& walker, const Words& words) {
    tap(walker, {words.begin(), words.end() - 1});
    auto* input = TextInput::focused();
    if (!input) fail("{} isn't a text field", words[words.size() - 2]);
    while (!input->value().empty()) input->erase();
    input->type(words.back());
    walker.frame();
}

void enter(Walker& walker, const Words&) {
    auto* input = TextInput::focused();
    input ? input->submit() : Keys::press(Keys::Key::enter);
    walker.frame();
}

void expect(Walker& walker, const Words& words) {
    if (words.size() < 2) return until(walker, words);
    if (words[0] == "no") {
        if (find({words.begin() + 1, words.end()})) fail("{} is visible", words.back());
        return;
    }
    walker.waitFor(words[1], [&] { return find(words); });
    if (words.size() < 3) return;
    const auto labelText = [&] {
        auto* object = find(words);
        const auto* label = object ? object->find<Label>() : nullptr;
        return label ? label->text() : "";
    };
    const auto& expected = japanese() ? words.back() : words[2];
    const auto text = expected.starts_with('#') ? GetString(std::stoi(expected.substr(1))) : expected;
    for (int i = 0; labelText() != text && i < Walker::perSecond; ++i) walker.frame();
    if (labelText() != text) fail("{} shows \"{}\" instead of \"{}\"", words[1], labelText(), text);
}

// If the window belongs to another scene, all windows of that scene are created.
void open(Walker& walker, const Words& words) {
    if (!windows().find(words[0]))
        if (const auto row = std::ranges::find(tables().MemUIXLSList, words[0], &UIXLSList::ClassName);
            row != tables().MemUIXLSList.end())
            windows().CreateWindows(row->Scene);
    windows().OpenWindow(words[0], words.size() > 1 ? Value(std::stoi(words[1])) : Value());
    until(walker, words);
}

void go(Walker& walker, const Words& words) {
    const auto scene = sceneNamed(words[0]);
    if (!scene) fail("there is no scene {}", words[0]);
    frames().ChangeSceneID(*scene);
    until(walker, words);
}

void back(Walker& walker, const Words&) {
    Keys::press(Keys::Key::back);
    walker.frame();
}

void key(Walker& walker, const Words& words) {
    if (words[0] != "F1" && words[0] != "F2") fail("there is no key {}: use F1 or F2", words[0]);
    Keys::press(words[0] == "F1" ? Keys::Key::f1 : Keys::Key::f2);
    walker.frame();
}

void build(Walker&, const Words& words) {
    using enum Common::eBuildType;
    CBuildSettingManger::GetInst().MemBuildSetting.BuildType = words[0] == "Live" ? Live : Develop;
}

void wait(Walker& walker, const Words& words) { walker.wait(std::stof(words[0])); }

void pause(Walker& walker, const Words& words) {
    int minutes = 0, seconds = 0;
    if (std::sscanf(words[0].c_str(), "%d:%d", &minutes, &seconds) != 2)
        fail("the pause must be MINUTES:SECONDS, such as 5:30");
    World::pause(true);
    Clock::date(Clock::date() + std::chrono::minutes(minutes) + std::chrono::seconds(seconds));
    World::pause(false);
    walker.frame();
}

void speed(Walker&, const Words& words) { Clock::speed(std::stof(words[0])); }

void date(Walker&, const Words& words) {
    int year = 0, month = 0, day = 0, hour = 12, minute = 0;
    if (std::sscanf(words[0].c_str(), "%d-%d-%d", &year, &month, &day) != 3)
        fail("the date must be YYYY-MM-DD, such as 2024-05-05");
    if (words.size() > 1 && std::sscanf(words[1].c_str(), "%d:%d", &hour, &minute) != 2)
        fail("the time must be HH:MM, such as 11:50");
    Clock::date(std::chrono::sys_days(std::chrono::year(year) / month / day) + std::chrono::hours(hour) +
                std::chrono::minutes(minute));
}

void screen(Walker&, const Words& words) {
    float across = 0, down = 0;
    if (std::sscanf(words[0].c_str(), "%f:%f", &across, &down) != 2 || !(across > 0 && down > 0))
        fail("the shape must be WIDTH:HEIGHT, such as 4:3");
    StartMain::get()->fitScreen(vec2(across, down) * 100.f);
}

void shot(Walker& walker, const Words& words) {
    walker.frame();
    const auto folder = Assets::contentFolder().parent_path() / "shots";
    std::filesystem::create_directories(folder);
    Screen::draw();
    Screen::saveScreenshot(folder / (words[0] + (japanese() ? ".png" : "_en.png")));
}

void opened(Walker&, const Words& words) {
    if (Web::browsed().find(words[0]) == std::string::npos)
        fail("the last opened address is \"{}\", without {}", Web::browsed(), words[0]);
}

void platform(Walker&, const Words& words) {
    PlatformAccount::standIn(words[0] == "none" ? std::nullopt : std::optional(words[0]));
}

void warns(Walker& walker, const Words& words) { walker.expectedWarnings.push_back(words[0]); }

constexpr Command onScreen[] = {
    {"until NAME", "waits for a window, a scene (such as Frame_Title) or the end of the game (quit)", 1, until},
    {"until no NAME", "waits until a window has closed", 0, {}},
    {"until level N", "waits until the player has this level, up to ten hours; the habits must play for it", 0, {}},
    {"until won STAGE", "likewise, until the player has won this stage", 0, {}},
    {"until idle", "waits until no battle is running, and no habit has done anything for five seconds", 0, {}},
    {"tap [WINDOW] PATH", "taps an object, as soon as nothing covers it", 1, tap},
    {"twice [WINDOW] PATH", "taps an object twice within one frame", 1, twice},
    {"whenever [WINDOW] PATH", "a habit: from now on, taps the object whenever possible; earlier habits come first", 1,
     whenever},
    {"whenever [WINDOW] PATH does NAME",
     "a habit: runs include/NAME.txt whenever the object is visible and not covered",
     0,
     {}},
    {"forget", "ends all habits", 0, forget},
    {"hold WINDOW PATH [SECONDS]", "keeps a finger on an object, by default for 1.2 seconds", 2, hold},
    {"drag WINDOW PATH X,Y [TIMES]", "moves a finger from an object by X,Y pixels; Y is upwards", 3, drag},
    {"type [WINDOW] PATH TEXT", "taps a text field, and replaces its text", 2, type},
    {"enter", "presses the enter key", 0, enter},
    {"back", "presses the back key", 0, back},
    {"key F1|F2", "presses a developers' key", 1, key},
    {"build Live|Develop", "makes the game behave like this kind of build; comes before the login", 1, build},
    {"expect WINDOW [PATH] [TEXT]", "waits for an object, and checks its text; #836: the text with this number", 1,
     expect},
    {"expect WINDOW PATH ENGLISH JAPANESE", "likewise, with a text for each language", 0, {}},
    {"expect no [WINDOW] PATH", "checks that the object isn't visible now", 0, {}},
    {"", "In these commands, the window - stands for the whole screen.", 0, {}},
    {"open WINDOW [NUMBER]", "opens a window of the window table; the number is passed to it", 1, open},
    {"go SCENE", "changes to a scene, such as Frame_Lobby", 1, go},
    {"wait SECONDS", "lets the game run for this time", 1, wait},
    {"pause MINUTES:SECONDS", "leaves the game for this time, as if the player used another app", 1, pause},
    {"speed FACTOR", "changes the speed of the game's time", 1, speed},
    {"date YYYY-MM-DD [HH:MM]", "sets the device's clock; without a time, to noon", 1, date},
    {"screen WIDTH:HEIGHT", "changes the shape of the screen, such as 4:3", 1, screen},
    {"shot NAME", "saves a screenshot as shots/NAME.png beside the program; in English, as NAME_en.png", 1, shot},
    {"opened TEXT", "checks the last address that was opened in a browser or mail program", 1, opened},
    {"platform ADDRESS|none", "sets the email address with which the device's platform account signs in", 1, platform},
    {"warns TEXT", "expects one warning or error with this text in the log; any others fail the walk", 1, warns},
};
}

std::span<const Command> screenCommands() { return onScreen; }
}
