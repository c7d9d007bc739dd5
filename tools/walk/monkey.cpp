// The monkey plays at random: it taps whatever can be tapped, presses the back key, waits, and breaks the connection.
// It plays in rounds, with faults in every second one. After each round, the game has to find its way back to the
// server, and to agree with it.
#include <random>

#include "app/frame_manager.h"
#include "battle/engine/frame_battle.h"
#include "engine/camera.h"
#include "engine/clock.h"
#include "engine/touch.h"
#include "engine/world.h"
#include "net/server_manager.h"
#include "tools/walk/walker.h"
#include "ui/exit_manager.h"
#include "ui/popup_manager.h"
#include "ui/window_manager.h"

namespace Walk {
namespace {
constexpr int stepsPerRound = 25;
constexpr double maxWait = 120;         // seconds; the game itself gives up a response after 24
constexpr double maxReturnTime = 3000;  // seconds; a lost battle takes 600, and the monkey may fight it again

const Words faults[] = {{"drop"},
                        {"cut"},
                        {"cut", "before"},
                        {"cut", "after"},
                        {"delay", "3"},
                        {"delay", "30"},
                        {"slow", "3"},
                        {"split", "5"},
                        {"damage"},
                        {"refuse", "ERR_MEMORY_IS_NOT_ENOUGH"},
                        {"down"},
                        {"up"},
                        {"web", "down"},
                        {"web", "up"},
                        {"drop", "C2G_USER_DATA_ACK1"},
                        {"cut", "before", "C2G_USER_DATA_ACK4"},
                        {"cut", "after", "C2G_ACCOUNT_LOGIN_REQ"}};

// Justified warnings of the game, by the fault that causes them.
const std::multimap<std::string, std::string> faultWarnings{{"drop", "came without the first part"},
                                                            {"drop", "hasn't sent today's attendance"},
                                                            {"delay", "hasn't sent today's attendance"},
                                                            {"refuse", "hasn't sent today's attendance"},
                                                            {"web", "the server list can't be fetched"}};

const Words texts{"", "Ember", "灯のミラベル", "7", "[FF0000]a", "🦊", "a few more words"};

bool loggedIn() { return server().isLoggedIn(); }

class Monkey {
public:
    Monkey(Walker& walker, unsigned seed) : walker(walker), dice(seed) {}

    void play(int steps) {
        walker.ignoredWarnings = std::exchange(walker.expectedWarnings, {});  // the preceding walk may have caused them
        walker.habits.clear();  // they could prevent the monkey from returning to the lobby
        endFaults();
        for (int round = 0; round * stepsPerRound < steps && !walker.ended; ++round) {
            const bool withFaults = round % 2 == 1;
            for (int i = 0; i < stepsPerRound && !walker.ended; ++i)
                if (withFaults && chance(15))
                    causeFault();
                else
                    step();
            if (withFaults && !walker.ended) endFaults();
            returnToLobby();
            if (!walker.ended) checkAgreement(walker);
            closeAll();
            walker.ignoredWarnings.clear();
        }
        log(fmt::format("has seen these windows: {}", fmt::join(seen, " ")));
    }

private:
    std::size_t randomBelow(std::size_t count) { return dice() % count; }
    bool chance(std::size_t percent) { return randomBelow(100) < percent; }
    const auto& randomOf(const auto& all) { return all[randomBelow(std::size(all))]; }

    static void log(const std::string& action) { fmt::print(stderr, "monkey: {:.2f} {}\n", Clock::realNow(), action); }
    void execute(const Words& words) {
        log(fmt::format("{}", fmt::join(words, " ")));
        Walk::execute(walker, words);
    }
    void runFrames(int frames) {
        while (frames-- > 0 && !walker.ended) {
            walker.frame();
            recordWindows();
        }
    }
    void recordWindows() {
        using enum Common::eWinType;
        for (const auto kind : {Window, Popup, ClonPopup, SingletonWin, BackGroundWin})
            std::ranges::copy(windows().opened(kind), std::inserter(seen, seen.end()));
    }

    // Whether a button would end the game, and the test with it.
    static bool quitsGame(const Object& button) {
        using enum CPopupData::Purpose;
        const auto* popup = CPopupManager::GetInst().popup();
        return popup && ((popup->purpose == quit && button.name() == "OkBtn") ||
                         (popup->purpose == reconnect && button.name() == "CancelBtn"));
    }
    static void addTouchable(Object& object, std::vector<Object*>& all) {
        if (object.isDestroyed() || !object.shown()) return;
        if (auto* touch = object.touch(); touch && touch->isTouchable() && !quitsGame(object)) all.push_back(&object);
        for (auto& child : object.children()) addTouchable(*child, all);
    }

    // Touches something that isn't covered. Returns false if there is nothing. Covers have no handler, so they don't
    // count.
    bool touch() {
        std::vector<Object*> all;
        addTouchable(World::root(), all);
        std::erase_if(all, [](auto* one) { return !one->click() && !one->touch()->press && !one->touch()->hold; });
        if (!chance(1))  // otherwise no battle would be fought to its end
            std::erase_if(all, [](auto* one) { return one->name() == "Exit_Btn"; });
        const auto isCloseButton = [](auto* one) { return one->name().ends_with("Close") || one->name() == "Btn_X"; };
        if (chance(70) && !std::ranges::all_of(all, isCloseButton))
            std::erase_if(all, isCloseButton);  // so that the monkey stays in a window for a while
        std::ranges::shuffle(all, dice);
        if (chance(70))  // new objects first; otherwise the monkey would never get far from the lobby
            std::ranges::stable_partition(all, [&](auto* one) { return touched.contains(one->path()); });
        if (chance(30))  // the main button first
            std::ranges::stable_partition(all, [](auto* one) {
                const auto* picture = one->template get<Picture>();
                return !picture || picture->name() != "button_gold";
            });
        for (; !all.empty(); all.pop_back()) {
            auto& object = *all.back();
            const auto* camera = Camera::of(object);
            const vec2 at = camera ? camera->toScreen(object.worldPlace()) : vec2(-1);
            const bool holds = object.touch()->hold && chance(30);
            if ((holds || chance(8)) && Touch::under(at) == &object) {
                log((holds ? "hold " : "drag ") + object.path());
                const vec2 direction = holds ? vec2(0) : vec2{float(randomBelow(61)) - 30, float(randomBelow(61)) - 30};
                const int frames = holds ? 35 : 8;
                Touch::down(0, at);
                for (int i = 1; i <= frames; ++i) {
                    Touch::move(0, at + direction * float(i));
                    runFrames(1);
                }
                Touch::up(0, at + direction * float(frames));
                return true;
            }
            if (const auto path = object.path(); Touch::tap(object)) {
                touched.insert(path);
                const bool twice = chance(10) && Touch::tap(object);  // a double tap
                log((twice ? "twice " : "tap ") + path);
                return true;
            }
        }
        return false;
    }

    void step() {
        if (auto* input = TextInput::focused(); input && chance(80)) {
            input->value({});
            input->type(randomOf(texts));
            log("type " + input->value());
            if (windows().isOpen("CNGUILogin"))  // the title may log in with this text again, but no account has it
                walker.ignoredWarnings.push_back("loginAck.Result = 1");
            chance(50) ? input->submit() : input->leave();
        } else if (const auto roll = randomBelow(100); roll < 6) {
            execute({"back"});
        } else if (roll < 9) {
            log("wait");
            runFrames(randomBelow(15 * Walker::perSecond));
        } else if (roll < 10) {
            execute({"pause", fmt::format("{}:00", randomOf(std::array{1, 12, 800}))});
        } else if (roll < 15 && fighting()) {
            log("watch");
            for (int i = 60 * Walker::perSecond; i > 0 && !walker.ended && fighting(); --i) runFrames(1);
        } else {
            for (const double since = Clock::realNow(); !walker.ended && !touch(); runFrames(10))
                if (Clock::realNow() - since > (hadFault ? 10 : maxWait)) {
                    if (hadFault) return;
                    fail("for {} seconds, nothing on the screen could be tapped; open windows: {}", maxWait, open());
                }
        }
        runFrames(chance(25) ? 1 : 2 + randomBelow(10));  // sometimes faster than a window opens
    }

    static bool fighting() {
        return IFrameBattle::current() && !IFrameBattle::current()->IsEndGame() &&
               windows().opened(Common::eWinType::Popup).empty();
    }

    void causeFault() {
        hadFault = true;
        if (loggedIn() && chance(3)) {
            execute({"server", "up"});
            return execute({"second", "login"});
        }
        auto words = randomOf(faults);
        for (auto [one, end] = faultWarnings.equal_range(words[0]); one != end; ++one)
            walker.ignoredWarnings.push_back(one->second);
        words.insert(words.begin(), "server");
        execute(words);
    }

    // Ends all faults. If there were any, a new login gives the game everything that it has missed.
    void endFaults() {
        for (const Words& words : {Words{"server", "calm"}, {"server", "up"}, {"server", "web", "up"}}) execute(words);
        if (std::exchange(hadFault, false)) {
            execute({"server", "cut"});
            for (int i = 20 * Walker::perSecond; i > 0 && loggedIn(); --i)
                runFrames(1);  // pending responses come first
            runFrames(Walker::perSecond);
        }
    }

    void returnToLobby() {
        for (const double since = Clock::realNow(); !walker.ended && !isInLobby(); step())
            if (Clock::realNow() - since > maxReturnTime)
                fail("the monkey can't get back to the lobby; open windows: {}", open());
    }
    static bool isInLobby() {
        return loggedIn() && !CFrameManager::GetInst().ChangingScene() &&
               CFrameManager::GetInst().GetNowSceneID() == Common::eSceneID::Frame_Lobby;
    }

    // Presses the back key, which closes everything that is open and finally asks whether to quit. Nothing may still
    // block it.
    void closeAll() {
        const auto asksToQuit = [] {
            const auto* popup = CPopupManager::GetInst().popup();
            return popup && popup->purpose == CPopupData::Purpose::quit;
        };
        for (const double since = Clock::realNow(); !walker.ended && !asksToQuit(); runFrames(20)) {
            if (Clock::realNow() - since > maxReturnTime)
                fail("the back key doesn't close everything; open windows: {}", open());
            isInLobby() && CExitManager::GetInst().CheckTutorial() ? execute({"back"}) : step();
        }
        if (!walker.ended) execute({"back"});
    }
    static std::string open() { return fmt::format("{}", fmt::join(windows().MemOpenList, ", ")); }

    Walker& walker;
    std::mt19937 dice;
    std::set<std::string> touched, seen;  // paths of objects; names of windows
    bool hadFault = false;                // whether there was a fault since the last endFaults()
};
}

void monkey(Walker& walker, const Words& words) { Monkey(walker, std::stoul(words[0])).play(std::stoi(words[1])); }

// Every fourth seed plays a new player, and every fourth a rich one. If a walk is given, the monkey starts at a random
// line of it instead. After that, the game starts once more, to test its saved files too.
std::vector<Run> monkeyRuns(unsigned seed, std::vector<Run> walk) {
    const auto place = fmt::format("monkey {}", seed);
    const auto monkey = [&](int run) { return Line{place, {"monkey", std::to_string(seed * 2 + run), "100"}}; };
    if (walk.empty()) {
        const Words players[] = {{"new", "player", "newcomer"},
                                 {"player", "returning"},
                                 {"player", "returning"},
                                 {"player", "grower", "gold=9000000", "cash=90000", "honor=90000", "keys=200"}};
        walk = {{0, {{place, players[seed % 4]}}}};
    } else {
        std::mt19937 dice(seed);
        const auto last = walk.begin() + dice() % walk.size();
        last->lines.resize(dice() % (last->lines.size() + 1));
        walk.erase(last + 1, walk.end());
        const auto isFault = [](auto& line) { return line.words.front() == "server"; };
        // A new login gives the game everything that it has missed.
        if (std::ranges::any_of(last->lines, isFault)) last->lines.push_back({place, {"server", "cut"}});
    }
    walk.back().lines.push_back(monkey(0));
    const int next = static_cast<int>(walk.size());
    walk.push_back({next, {{place, {"date", "2024-06-20"}}, monkey(1)}});  // later than all pauses before
    return walk;
}
}
