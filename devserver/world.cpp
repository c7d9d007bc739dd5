#include "devserver/world.h"

#include <fmt/core.h>

#include <nlohmann/json.hpp>

#include "data/tables.h"
#include "devserver/players.h"
#include "engine/assets.h"
#include "engine/log.h"

namespace fs = std::filesystem;
using nlohmann::json;

// accounts/<pk>.json   an account
// users/<pk>.user      the user's record, as it would travel
// users/<pk>.json      what that record has no field for
// last_pk.txt
namespace Server {
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(Account, pk, id, accessType, linkedId, hasEmail, user_pk)

void to_json(json& to, const Message& message) {
    to = {message.id, std::vector<std::uint8_t>(message.body.begin(), message.body.end())};
}
void from_json(const json& from, Message& message) {
    const std::vector<std::uint8_t> body = from.at(1);
    message = {from.at(0), {body.begin(), body.end()}};
}

namespace {
std::string fileOf(const Account& account) { return fmt::format("accounts/{}.json", account.pk); }
std::string fileOf(std::int64_t user, std::string_view ending) { return fmt::format("users/{}.{}", user, ending); }

std::string read(const std::string& file) {
    if (auto bytes = Assets::read(file)) return std::move(*bytes);
    throw std::runtime_error(file + " is missing");
}

User readUser(std::int64_t pk) {
    const auto extras = json::parse(read(fileOf(pk, "json")));
    const auto& days = extras.at("attendance");
    User user{.data = decode<C2G_USER_DATA_ACK>(read(fileOf(pk, "user"))),
              .flags = {.PlayEventFlags = extras.at("playEvents"), .ContentsFlags = extras.at("contents")},
              .attendance = {days.at("day"), days.at("straight"), DateTime(days.at("time").get<std::int64_t>())},
              .lastRequest = extras.at("lastRequest"),
              .lastAnswer = extras.at("lastAnswer")};
    if (user.pk() != pk) throw std::runtime_error("it is another user's record");
    return user;
}
}

World::World(DateTime now, std::uint64_t seed) : now(now), random(seed), newPlayer(playerSeed("past-tutorial")) {
    lastPk = std::atoll(Assets::read("last_pk.txt").value_or("").c_str());
    std::error_code none;
    for (auto& entry : fs::directory_iterator(Assets::save() / "accounts", none)) {
        if (entry.path().extension() != ".json") continue;
        const auto file = "accounts/" + entry.path().filename().string();
        lastPk = std::max<std::int64_t>(lastPk, std::atoll(entry.path().stem().c_str()));
        try {
            const Account account = json::parse(read(file));
            accounts[account.pk] = account;
            lastPk = std::max(lastPk, account.user_pk);
            if (account.user_pk) users[account.user_pk] = readUser(account.user_pk);
        } catch (const json::parse_error& fault) {  // its own words would quote the file
            Log::error("{} or its user is damaged at byte {}", file, fault.byte);
        } catch (const std::exception& fault) {
            Log::error("{} or its user is damaged: {}", file, fault.what());
        }
    }
}

Account& World::newAccount() {
    Account account;
    account.pk = nextPk();
    account.accessType = 2;
    do account.id = fmt::format("{:016x}", random());
    while (std::ranges::any_of(accounts, [&](auto& other) { return other.second.id == account.id; }));
    save(account);
    return accounts[account.pk] = account;
}

User& World::newUser(Account& account, const std::string& nickname, const std::string& seed) {
    auto user = makePlayer(seed, now, [this] { return nextPk(); });
    user.data.UserData.account_pk = account.pk;
    user.data.UserData.nickname = nickname;
    save(user);
    auto owner = account;
    owner.user_pk = user.pk();
    save(owner);
    account = owner;
    return users[account.user_pk] = std::move(user);
}

void World::remove(const Account& account) {
    const auto pk = account.pk, user = account.user_pk;
    for (auto& file : {fileOf(account), fileOf(user, "user"), fileOf(user, "json")}) fs::remove(Assets::save() / file);
    for (auto* session : sessions)
        if (session->account == &account) session->account = nullptr, session->user = nullptr;
    users.erase(user);
    accounts.erase(pk);
}

void World::write(const std::string& file, const std::string& bytes) {
    const auto hash = std::hash<std::string>()(bytes);
    if (written[file] != hash && !Assets::write(file, bytes)) throw std::runtime_error(file + " was not saved");
    written[file] = hash;
}

void World::save(const Account& account) {
    write("last_pk.txt", std::to_string(lastPk));
    write(fileOf(account), json(account).dump(2));
}

void World::save(const User& user) {
    const auto& days = user.attendance;
    const json extras{
        {"contents", user.flags.ContentsFlags},
        {"playEvents", user.flags.PlayEventFlags},
        {"attendance", {{"day", days.chacknum}, {"straight", days.straight}, {"time", days.gettime.ticks}}},
        {"lastRequest", user.lastRequest},
        {"lastAnswer", user.lastAnswer}};
    write("last_pk.txt", std::to_string(lastPk));
    write(fileOf(user.pk(), "json"), extras.dump(2));
    write(fileOf(user.pk(), "user"), encode(user.data));
}

void World::setTime(DateTime time) {
    if (std::exchange(now, time).day() >= time.day()) return;
    for (auto* session : sessions)
        if (session->user) {
            attend(*session->user);
            save(*session->user);
        }
}

void World::attend(User& user) {
    const auto& calendar = COtherXMLParser::GetInst().MemAttendanceData;  // after its last day it begins anew
    auto& days = user.attendance;
    if (const auto away = (now.day() - days.gettime.day()).count(); away > 0) {
        days.chacknum = static_cast<std::int16_t>(calendar.contains(days.chacknum + 1) ? days.chacknum + 1 : 1);
        days.straight = static_cast<std::int16_t>(away == 1 ? days.straight + 1 : 1);
        days.gettime = now;
    }
    Notice(user, C2G_ATTENDANCE_CHECK_ACK{.AttendanceData = days});
}

C2G_PROCESS_EVENT_ACK World::eventsOfToday() const {
    C2G_PROCESS_EVENT_ACK ack;
    for (auto& event : events)
        if (event.starttime.day() == now.day()) ack.Process_Event.push_back(event);
    return ack;
}

}
