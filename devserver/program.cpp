#include "devserver/program.h"

#include <future>

#include "devserver/calendar.h"
#include "devserver/deeds.h"
#include "devserver/folk.h"
#include "devserver/mail.h"
#include "devserver/players.h"
#include "devserver/raid.h"
#include "devserver/secret.h"
#include "devserver/web_call.h"
#include "engine/assets.h"
#include "engine/clock.h"
#include "engine/device.h"
#include "engine/log.h"

using namespace std::chrono_literals;
using nlohmann::json;

namespace Server {
namespace {
DateTime deviceTime() { return std::chrono::time_point_cast<DateTime::Ticks>(Clock::date()); }

template <class T>
T known(const std::optional<T>& found, const std::string& name) {
    if (!found) throw std::invalid_argument("there is no " + name);
    return *found;
}

// Returns whether `word` is the first of the two. Throws if it is neither.
bool either(const std::string& word, std::string_view first, std::string_view second) {
    if (word != first && word != second) throw std::invalid_argument(fmt::format("{}: {} or {}?", word, first, second));
    return word == first;
}

std::optional<Deed> deedNamed(std::string_view name) {
    using enum Deed;
    static const std::map<std::string_view, Deed> deeds{{"stageWon", stageWon},
                                                        {"monsters", monsters},
                                                        {"arenaBattle", arenaBattle},
                                                        {"towerTry", towerTry},
                                                        {"siege", siege},
                                                        {"crusadeStage", crusadeStage},
                                                        {"weeklyDungeon", weeklyDungeon},
                                                        {"training", training},
                                                        {"strengthening", strengthening},
                                                        {"summon", summon},
                                                        {"honorSent", honorSent}};
    const auto found = deeds.find(name);
    return found == deeds.end() ? std::nullopt : std::optional(found->second);
}
}

Program::Program(const Options& options)
    : inStep(options.inStep),
      token(Device::setting("MARKET_TOKEN").empty() ? newSecret() : Device::setting("MARKET_TOKEN")),
      world(deviceTime(), options.seed.value_or(std::uint64_t(std::random_device()()) << 32 | std::random_device()()),
            Assets::save() / "world.db"),
      port(io, world, options.gamePort, inStep),
      web(options.webPort, port.port(), std::bind_front(&Program::call, this),
          options.dev || inStep ? std::bind_front(&Program::command, this) : WebSite::Command(), inStep) {
    world.newPlayer = playerSeed(options.newPlayer);
    if (inStep)
        Log::listen([this](Log::Level level, const std::string& text) {
            const std::lock_guard lock(guard);
            if (level != Log::Level::note) complaints.push_back(text);
        });
}

Program::~Program() { Log::listen({}); }

void Program::run() {
    const auto work = asio::make_work_guard(io);
    if (!inStep) tick();
    while (!io.stopped()) try {
            io.run();
        } catch (const std::exception& fault) {
            Log::error("{}", fault.what());
        }
}

void Program::tick() {
    static const auto start = std::chrono::steady_clock::now();
    timer.expires_after(100ms);
    timer.async_wait([this](asio::error_code error) {
        if (!error) tick();
    });
    const auto now = deviceTime();
    if (world.events.empty() || world.events.front().starttime.day() != now.day()) world.events = eventsOn(now);
    world.setTime(now);
    chatter.run(world);
    port.run(std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
}

template <class Work>
std::invoke_result_t<Work> Program::inLoop(Work work) {
    const auto task = std::make_shared<std::packaged_task<std::invoke_result_t<Work>()>>(std::move(work));
    auto result = task->get_future();
    asio::post(io, [task] { (*task)(); });
    while (result.wait_for(50ms) != std::future_status::ready)
        if (io.stopped()) throw std::runtime_error("the server ends");
    return result.get();
}

WebAnswer Program::call(const WebRequest& request) {
    return inLoop([this, request] { return answer(world, token, request); });
}

json Program::command(const std::string& name, const json& body) {
    if (name == "do") return inLoop([this, words = body.get<Words>()] { return obey(words); });
    if (name != "step" || !inStep) throw std::invalid_argument("there is no command " + name);
    for (const auto end = std::chrono::steady_clock::now() + 10s; std::chrono::steady_clock::now() < end;) {
        if (auto done = inLoop([this, body] { return step(body); }); !done.is_null()) return done;
        std::this_thread::sleep_for(100us);
    }
    throw std::runtime_error("what the game has sent does not arrive");
}

// Takes {"date": ticks, "seconds": since the start, "links": [{"port", "sent", "closed"}]}, and returns {"links":
// [{"written", "closed"}], "log": [], "faults": number still to come}, or null if not all that was sent has arrived.
json Program::step(const json& body) {
    for (auto& link : body.at("links")) {
        const auto here = port.traffic.find(link.at("port"));
        if (here == port.traffic.end()) return nullptr;
        const auto& traffic = here->second;
        if (!traffic.left && (traffic.read < link.at("sent") || link.at("closed"))) return nullptr;
    }
    world.setTime(DateTime(body.at("date").get<std::int64_t>()));
    port.run(body.at("seconds"));

    auto links = json::array();
    for (auto& link : body.at("links")) {
        const auto& traffic = port.traffic.at(link.at("port"));
        links.push_back({{"written", traffic.written}, {"closed", traffic.closed}});
    }
    const std::lock_guard lock(guard);
    return {{"links", links}, {"log", std::exchange(complaints, {})}, {"faults", port.faults.size()}};
}

// `words`: [MESSAGE] [NUMBER or ERR_…]
void Program::addFault(Fault::Kind kind, std::span<const std::string> words) {
    Fault fault{kind, {}};
    for (auto& word : words)
        if (word.starts_with("C2G_"))
            fault.id = known(packetNamed(word), word);
        else
            fault.amount = word.starts_with("ERR_") ? double(known(errorNamed(word), word)) : std::stod(word);
    port.faults.push_back(fault);
}

template <class Do>
void Program::eachPlayer(Do work) {
    world.transact([&] {
        for (auto* session : world.sessions)
            if (session->user) work(world.user(session->user));
    });
}

// Commands for the server in walks; the walker's --help explains them. Each gets the words after its name, and can put
// values into the answer.
const std::map<std::string, Program::Order> Program::orders{
    {"cut",
     [](auto& it, auto& rest, auto&) {
         if (rest.empty()) return it.port.cutAll();
         const bool before = either(rest[0], "before", "after");
         it.addFault(before ? Fault::cutBefore : Fault::cutAfter, std::span(rest).subspan(1));
     }},
    {"slow", [](auto& it, auto& rest, auto&) { it.port.late = std::stod(rest.at(0)); }},
    {"calm",
     [](auto& it, auto&, auto&) {
         it.port.faults.clear();
         it.port.late = 0;
     }},
    {"down",
     [](auto& it, auto&, auto&) {
         it.port.listen(false);
         it.port.cutAll();
     }},
    {"up", [](auto& it, auto&, auto&) { it.port.listen(true); }},
    {"web",
     [](auto& it, auto& rest, auto&) {
         if (rest.at(0) == "lose")
             it.web.loseNext = true;
         else
             it.web.down = either(rest[0], "down", "up");
     }},
    {"version",
     [](auto& it, auto& rest, auto&) { it.web.version(rest.at(0) == "none" ? std::nullopt : std::optional(rest[0])); }},
    {"list", [](auto& it, auto& rest,
                auto&) { it.web.list(rest.at(0), json::accept(rest.at(1)) ? json::parse(rest[1]) : json(rest[1])); }},
    {"patch", [](auto& it, auto& rest, auto&) { it.web.addPatch(rest == Words{"cut"}); }},

    {"event",
     [](auto& it, auto& rest, auto&) {
         it.world.events.push_back({.eventtype = static_cast<std::int16_t>(std::stoi(rest.at(0))),
                                    .value = std::stof(rest.at(1)),
                                    .starttime = DateTime(it.world.now.day()),
                                    .end_hour = 23,
                                    .end_min = 59});
     }},
    {"mail", [](auto& it, auto& rest,
                auto&) { it.eachPlayer([&](User& user) { post(it.world, user, std::stoi(rest.at(0))); }); }},
    {"notice",
     [](auto& it, auto& rest, auto&) {
         const std::uint8_t kind = either(rest.at(0), "fixed", "passing") ? 1 : 2;
         for (auto* session : it.world.sessions) session->send(C2G_SYSTEM_MESSAGE_ACK{kind, 28, rest.at(1)});
     }},
    {"summons",
     [](auto& it, auto& rest, auto&) {
         const auto& who = it.world.users().at(folk().front().pk);
         it.world.transact([&] { announce(it.world, who, Gain::SOLDIER_GET_SUMMON, std::stoi(rest.at(0))); });
     }},
    {"did",
     [](auto& it, auto& rest, auto&) {
         const auto deed = known(deedNamed(rest.at(0)), rest[0]);
         const int times = std::stoi(rest.at(1)), target = rest.size() > 2 ? std::stoi(rest[2]) : 0;
         it.eachPlayer([&](User& user) { count(it.world, user, deed, times, target); });
     }},
    {"wakes",
     [](auto& it, auto& rest, auto&) {
         const std::chrono::minutes stays(rest.size() > 1 ? std::stoi(rest[1]) : 240);
         it.eachPlayer([&](User& user) { Raids::wake(it.world, user, std::stoi(rest.at(0)), true, stays); });
     }},
    {"send",
     [](auto& it, auto& rest, auto&) {
         Message message{known(packetNamed(rest.at(0)), rest[0]), {}};
         for (auto& byte : std::span(rest).subspan(1)) message.body += static_cast<char>(std::stoi(byte, nullptr, 16));
         for (auto* session : it.world.sessions) session->outbox.push_back(message);
     }},

    {"new",  // "new player"
     [](auto& it, auto& rest, auto&) {
         it.world.newPlayer = playerSeed(rest.at(1), {rest.begin() + 2, rest.end()});
     }},
    {"player",
     [](auto& it, auto& rest, auto& answer) {
         const auto seed = playerSeed(rest.at(0), {rest.begin() + 1, rest.end()});
         const std::string nickname = json::parse(seed).value("nickname", "Player");
         it.world.transact([&] {
             auto& account = it.world.newAccount();
             it.world.newUser(account, nickname, seed);
             answer = {{"account", account.id}, {"nickname", nickname}};
         });
     }},
    {"stored",  // what this user's login would load, in hexadecimal digits
     [](auto& it, auto& rest, auto& answer) {
         const auto& user = it.world.users().at(std::stoll(rest.at(0)));
         std::vector all{Message::of(dataOf(it.world, user))};
         ToldNow::run(it.world, user, all);
         for (auto& [id, body] : all) {
             std::string digits;
             for (const unsigned char byte : body) digits += fmt::format("{:02x}", byte);
             answer[nameOf(id)] = digits;
         }
     }},
};

json Program::obey(const Words& words) {
    static const std::map<std::string, Fault::Kind> faults{{"drop", Fault::drop},
                                                           {"delay", Fault::delay},
                                                           {"split", Fault::split},
                                                           {"damage", Fault::damage},
                                                           {"refuse", Fault::refuse}};
    const auto& name = words.at(0);
    const Words rest(words.begin() + 1, words.end());
    auto answer = json::object();
    if (const auto fault = faults.find(name); fault != faults.end())
        addFault(fault->second, rest);
    else if (const auto order = orders.find(name); order != orders.end())
        order->second(*this, rest, answer);
    else
        throw std::invalid_argument("the server knows no \"" + name + '"');
    return answer;
}

}
