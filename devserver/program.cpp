#include "devserver/program.h"

#include <future>

#include "devserver/bots.h"
#include "devserver/calendar.h"
#include "devserver/deeds.h"
#include "devserver/defence.h"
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
T valueOrThrow(const std::optional<T>& found, const std::string& name) {
    if (!found) throw std::invalid_argument("there is no " + name);
    return *found;
}

// Returns whether `word` is the first of the two. Throws if it is neither.
bool isFirst(const std::string& word, std::string_view first, std::string_view second) {
    if (word != first && word != second)
        throw std::invalid_argument(fmt::format("\"{}\" must be {} or {}", word, first, second));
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
            Assets::saveFolder() / "world.db"),
      port(io, world, options.gamePort, inStep),
      web(options.webPort, port.port(), std::bind_front(&Program::call, this),
          options.dev || inStep ? std::bind_front(&Program::command, this) : WebSite::Command(), inStep) {
    world.newPlayerPreset = playerPreset(options.newPlayer);
    if (inStep)
        listener.emplace([this](Log::Level level, const std::string& text) {
            const std::lock_guard lock(guard);
            if (level != Log::Level::note) warnings.push_back(text);
        });
}

void Program::run() {
    const auto work = asio::make_work_guard(io);
    if (!inStep) tick();
    while (!io.stopped()) try {
            io.run();
        } catch (const std::exception& fault) {
            Log::error("an unexpected error, after which the server goes on: {}", fault.what());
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
std::invoke_result_t<Work> Program::runInLoop(Work work) {
    const auto task = std::make_shared<std::packaged_task<std::invoke_result_t<Work>()>>(std::move(work));
    auto result = task->get_future();
    asio::post(io, [task] { (*task)(); });
    while (result.wait_for(50ms) != std::future_status::ready)
        if (io.stopped()) throw std::runtime_error("the server is shutting down");
    return result.get();
}

WebAnswer Program::call(const WebRequest& request) {
    return runInLoop([this, request] { return answer(world, token, request); });
}

json Program::command(const std::string& name, const json& body) {
    if (name == "do") return runInLoop([this, words = body.get<Words>()] { return runCommand(words); });
    if (name != "step" || !inStep) throw std::invalid_argument("there is no address /dev/" + name);
    for (const auto end = std::chrono::steady_clock::now() + 10s; std::chrono::steady_clock::now() < end;) {
        if (auto done = runInLoop([this, body] { return step(body); }); !done.is_null()) return done;
        std::this_thread::sleep_for(100us);
    }
    throw std::runtime_error("data that the game has sent has not arrived within 10 seconds");
}

// Takes {"date": ticks, "seconds": since the start, "links": [{"port", "sent", "closed"}]}, and returns {"links":
// [{"written", "closed"}], "log": [], "faults": number still to come, "later": whether messages are held back}, or null
// if not all that was sent has arrived.
json Program::step(const json& body) {
    for (auto& link : body.at("links")) {
        const auto found = port.traffic.find(link.at("port"));
        if (found == port.traffic.end()) return nullptr;
        const auto& traffic = found->second;
        if (!traffic.closedByGame && (traffic.read < link.at("sent") || link.at("closed"))) return nullptr;
    }
    world.setTime(DateTime(body.at("date").get<std::int64_t>()));
    port.run(body.at("seconds"));

    auto links = json::array();
    for (auto& link : body.at("links")) {
        const auto& traffic = port.traffic.at(link.at("port"));
        links.push_back({{"written", traffic.written}, {"closed", traffic.closedByServer}});
    }
    const std::lock_guard lock(guard);
    return {{"links", links},
            {"log", std::exchange(warnings, {})},
            {"faults", port.faults.size()},
            {"later", port.isHoldingMessages()}};
}

// `words`: [MESSAGE] [NUMBER or ERR_…]
void Program::addFault(Fault::Kind kind, std::span<const std::string> words) {
    Fault fault{kind, {}};
    for (auto& word : words)
        if (word.starts_with("C2G_"))
            fault.id = valueOrThrow(packetNamed(word), word);
        else
            fault.amount = word.starts_with("ERR_") ? double(valueOrThrow(errorNamed(word), word)) : std::stod(word);
    port.faults.push_back(fault);
}

template <class Do>
void Program::forEachPlayer(Do work) {
    world.transact([&] {
        for (auto* session : world.sessions)
            if (session->user) work(world.user(session->user));
    });
}

// Commands for the server in walks; the walker's --help explains them. Each handler gets the words after the command's
// name, and can put values into the answer.
const std::map<std::string, Program::CommandHandler> Program::commandHandlers{
    {"cut",
     [](auto& server, auto& args, auto&) {
         if (args.empty()) return server.port.cutAll();
         const bool before = isFirst(args[0], "before", "after");
         server.addFault(before ? Fault::cutBefore : Fault::cutAfter, std::span(args).subspan(1));
     }},
    {"slow", [](auto& server, auto& args, auto&) { server.port.delay = std::stod(args.at(0)); }},
    {"calm",
     [](auto& server, auto&, auto&) {
         server.port.faults.clear();
         server.port.delay = 0;
     }},
    {"down",
     [](auto& server, auto&, auto&) {
         server.port.listen(false);
         server.port.cutAll();
     }},
    {"up", [](auto& server, auto&, auto&) { server.port.listen(true); }},
    {"web",
     [](auto& server, auto& args, auto&) {
         if (args.at(0) == "lose")
             server.web.loseNext = true;
         else
             server.web.down = isFirst(args[0], "down", "up");
     }},
    {"version", [](auto& server, auto& args,
                   auto&) { server.web.setVersion(args.at(0) == "none" ? std::nullopt : std::optional(args[0])); }},
    {"list",
     [](auto& server, auto& args, auto&) {
         server.web.setListEntry(args.at(0), json::accept(args.at(1)) ? json::parse(args[1]) : json(args[1]));
     }},
    {"patch", [](auto& server, auto& args, auto&) { server.web.addPatch(args == Words{"cut"}); }},

    {"event",
     [](auto& server, auto& args, auto&) {
         server.world.events.push_back({.eventtype = static_cast<std::int16_t>(std::stoi(args.at(0))),
                                        .value = std::stof(args.at(1)),
                                        .starttime = DateTime(server.world.now.day()),
                                        .end_hour = 23,
                                        .end_min = 59});
     }},
    {"mail",
     [](auto& server, auto& args, auto&) {
         server.forEachPlayer([&](User& user) { sendMail(server.world, user, std::stoi(args.at(0))); });
     }},
    {"notice",
     [](auto& server, auto& args, auto&) {
         const std::uint8_t kind = isFirst(args.at(0), "fixed", "passing") ? 1 : 2;
         for (auto* session : server.world.sessions) session->send(C2G_SYSTEM_MESSAGE_ACK{kind, 28, args.at(1)});
     }},
    {"summons",
     [](auto& server, auto& args, auto&) {
         const auto& user = server.world.users().at(bots().front().pk);
         server.world.transact([&] { announce(server.world, user, Gain::SOLDIER_GET_SUMMON, std::stoi(args.at(0))); });
     }},
    {"did",
     [](auto& server, auto& args, auto&) {
         const auto deed = valueOrThrow(deedNamed(args.at(0)), args[0]);
         const int times = std::stoi(args.at(1)), target = args.size() > 2 ? std::stoi(args[2]) : 0;
         server.forEachPlayer([&](User& user) { count(server.world, user, deed, times, target); });
     }},
    {"wakes",
     [](auto& server, auto& args, auto&) {
         const std::chrono::minutes duration(args.size() > 1 ? std::stoi(args[1]) : 240);
         server.forEachPlayer(
             [&](User& user) { Raids::wake(server.world, user, std::stoi(args.at(0)), true, duration); });
     }},
    {"send",
     [](auto& server, auto& args, auto&) {
         Message message{valueOrThrow(packetNamed(args.at(0)), args[0]), {}};
         for (auto& byte : std::span(args).subspan(1)) message.body += static_cast<char>(std::stoi(byte, nullptr, 16));
         for (auto* session : server.world.sessions) session->outbox.push_back(message);
     }},

    {"new",  // "new player"
     [](auto& server, auto& args, auto&) {
         server.world.newPlayerPreset = playerPreset(args.at(1), {args.begin() + 2, args.end()});
     }},
    {"player",
     [](auto& server, auto& args, auto& answer) {
         const auto preset = playerPreset(args.at(0), {args.begin() + 1, args.end()});
         const std::string nickname = json::parse(preset).value("nickname", "Player");
         server.world.transact([&] {
             auto& account = server.world.newAccount();
             const auto& user = server.world.newUser(account, nickname, preset);
             answer = {{"account", account.id}, {"nickname", nickname}};
             // the soldier on each place of the player's formation
             for (auto& one : firstTeam(user)) answer[fmt::format("place {}", one.Place)] = fmt::to_string(one.PK);
         });
     }},
    {"stored",  // the messages that a login of this user would load, in hexadecimal digits
     [](auto& server, auto& args, auto& answer) {
         const auto& user = server.world.users().at(std::stoll(args.at(0)));
         std::vector all{Message::of(dataOf(server.world, user))};
         ExtraMessages::run(server.world, user, all);
         for (auto& [id, body] : all) {
             std::string digits;
             for (const unsigned char byte : body) digits += fmt::format("{:02x}", byte);
             answer[nameOf(id)] = digits;
         }
     }},
};

json Program::runCommand(const Words& words) {
    static const std::map<std::string, Fault::Kind> faults{{"drop", Fault::drop},
                                                           {"delay", Fault::delay},
                                                           {"split", Fault::split},
                                                           {"damage", Fault::damage},
                                                           {"refuse", Fault::refuse}};
    const auto& name = words.at(0);
    const Words args(words.begin() + 1, words.end());
    auto answer = json::object();
    if (const auto fault = faults.find(name); fault != faults.end())
        addFault(fault->second, args);
    else if (const auto handler = commandHandlers.find(name); handler != commandHandlers.end())
        handler->second(*this, args, answer);
    else
        throw std::invalid_argument("there is no server command \"" + name + '"');
    return answer;
}

}
