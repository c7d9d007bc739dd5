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

// Takes {"date": ticks, "seconds": since the start, "links": [{"port", "sent", "closed"}]}, and gives {"links":
// [{"written", "closed"}], "log": [], "faults": still to come}. Null: some of that has not arrived yet.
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

// [MESSAGE] [NUMBER or ERR_…]
void Program::addFault(Fault::Kind kind, std::span<const std::string> words) {
    Fault fault{kind, {}};
    for (auto& word : words)
        if (word.starts_with("C2G_"))
            fault.id = known(packetNamed(word), word);
        else
            fault.amount = word.starts_with("ERR_") ? double(known(errorNamed(word), word)) : std::stod(word);
    port.faults.push_back(fault);
}

// The commands are told in the help of the walks.
json Program::obey(const Words& words) {
    const auto is = [&](std::initializer_list<std::string_view> start) {
        return words.size() >= start.size() && std::equal(start.begin(), start.end(), words.begin());
    };
    const auto from = [&](std::size_t place) { return Words(words.begin() + place, words.end()); };
    const std::map<std::string, Fault::Kind> faults{{"drop", Fault::drop},
                                                    {"delay", Fault::delay},
                                                    {"split", Fault::split},
                                                    {"damage", Fault::damage},
                                                    {"refuse", Fault::refuse}};

    if (const auto fault = faults.find(words.at(0)); fault != faults.end()) {
        addFault(fault->second, from(1));
    } else if (is({"cut", "before"}) || is({"cut", "after"})) {
        addFault(words[1] == "before" ? Fault::cutBefore : Fault::cutAfter, from(2));
    } else if (words == Words{"cut"}) {
        port.cutAll();
    } else if (is({"slow"})) {
        port.late = std::stod(words.at(1));
    } else if (is({"calm"})) {
        port.faults.clear();
        port.late = 0;
    } else if (is({"stored"})) {  // what a login of this user would load, in hexadecimal digits
        const auto& user = world.users().at(std::stoll(words.at(1)));
        std::vector all{Message::of(dataOf(world, user))};
        ToldNow::run(world, user, all);
        json digits;
        for (auto& [id, body] : all) {
            std::string own;
            for (const unsigned char byte : body) own += fmt::format("{:02x}", byte);
            digits[nameOf(id)] = own;
        }
        return digits;
    } else if (is({"down"}) || is({"up"})) {
        port.listen(is({"up"}));
        if (is({"down"})) port.cutAll();
    } else if (is({"web", "down"}) || is({"web", "up"})) {
        web.down = words[1] == "down";
    } else if (is({"web", "lose"})) {
        web.loseNext = true;
    } else if (is({"version"})) {
        web.version(words.at(1) == "none" ? std::nullopt : std::optional(words[1]));
    } else if (is({"list"})) {
        web.list(words.at(1), json::accept(words.at(2)) ? json::parse(words[2]) : json(words[2]));
    } else if (is({"patch"})) {
        web.addPatch(is({"patch", "cut"}));
    } else if (is({"event"})) {
        world.events.push_back({.eventtype = static_cast<std::int16_t>(std::stoi(words.at(1))),
                                .value = std::stof(words.at(2)),
                                .starttime = DateTime(world.now.day()),
                                .end_hour = 23,
                                .end_min = 59});
    } else if (is({"mail"})) {
        world.transact([&] {
            for (auto* session : world.sessions)
                if (session->user) post(world, world.user(session->user), std::stoi(words.at(1)));
        });
    } else if (is({"notice", "fixed"}) || is({"notice", "passing"})) {
        const C2G_SYSTEM_MESSAGE_ACK notice{std::uint8_t(words[1] == "fixed" ? 1 : 2), 28, words.at(2)};
        for (auto* session : world.sessions) session->send(notice);
    } else if (is({"summons"})) {
        const auto& who = world.users().at(folk().front().pk);
        world.transact([&] { announce(world, who, Gain::SOLDIER_GET_SUMMON, std::stoi(words.at(1))); });
    } else if (is({"did"})) {
        const auto deed = known(deedNamed(words.at(1)), words[1]);
        const int times = std::stoi(words.at(2)), target = words.size() > 3 ? std::stoi(words[3]) : 0;
        world.transact([&] {
            for (auto* session : world.sessions)
                if (session->user) count(world, world.user(session->user), deed, times, target);
        });
    } else if (is({"wakes"})) {
        const std::chrono::minutes stays(words.size() > 2 ? std::stoi(words[2]) : 240);
        world.transact([&] {
            for (auto* session : world.sessions)
                if (session->user) Raids::wake(world, world.user(session->user), std::stoi(words.at(1)), true, stays);
        });
    } else if (is({"send"})) {
        Message message{known(packetNamed(words.at(1)), words[1]), {}};
        for (auto& byte : from(2)) message.body += static_cast<char>(std::stoi(byte, nullptr, 16));
        for (auto* session : world.sessions) session->outbox.push_back(message);
    } else if (is({"new", "player"})) {
        world.newPlayer = playerSeed(words.at(2), from(3));
    } else if (is({"player"})) {
        const auto seed = playerSeed(words.at(1), from(2));
        const std::string nickname = json::parse(seed).value("nickname", "Player");
        std::string id;
        world.transact([&] {
            auto& account = world.newAccount();
            world.newUser(account, nickname, seed);
            id = account.id;
        });
        return {{"account", id}, {"nickname", nickname}};
    } else {
        throw std::invalid_argument("the server knows no \"" + words[0] + "\" with these words");
    }
    return json::object();
}

}
