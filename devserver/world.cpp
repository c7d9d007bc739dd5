#include "devserver/world.h"

#include "devserver/belongings.h"
#include "devserver/bots.h"
#include "devserver/hooks.h"
#include "devserver/players.h"
#include "devserver/saved.h"
#include "devserver/secret.h"
#include "engine/log.h"

using namespace std::chrono;

namespace Server {
namespace {
const Saved<Account> savedAccounts{"account"};
const Saved<User> savedUsers{"user", true};
const Shared<Key> lastPk{"last key"};
const Shared<DateTime> worldDay{"day"};

// Sets `last` to today and returns the new day, or nullopt if it has already begun. Setting the clock back by up to two
// hours around midnight doesn't begin a day twice. If `last` is more than two hours ahead of `now`, the clock was wrong
// before, and today begins.
std::optional<Day> advanceDay(DateTime& last, DateTime now) {
    const bool wasWrong = last > now + hours(2);
    if (last.day() >= now.day() && !wasWrong) return {};
    const auto before = std::exchange(last, DateTime(now.day()));
    if (before == DateTime()) return Day{0, false};
    if (wasWrong) return Day{1, false};
    return Day{static_cast<int>((now.day() - before.day()).count()), nextMonday(before) <= now};
}
}

World::World(DateTime now, std::uint64_t seed, const std::filesystem::path& file)
    : now(now), dice(seed), state(file), newPlayerPreset(playerPreset("past-tutorial")) {
    transact([&] {
        std::set<String> nicknames;
        for (auto& [pk, user] : users()) nicknames.insert(user.own().nickname);
        for (auto& bot : bots())
            if (!findUser(bot.pk) && !savedUsers.store(*this).damaged.contains(bot.pk) && !nicknames.contains(bot.name))
                savedUsers.edit(*this, bot.pk) = makeBot(bot, now);
        Started::run(*this);
    });
}

void World::transact(const std::function<void()>& work, const std::function<void()>& beforeCommit) {
    state.begin();
    std::vector<Session> before;
    for (auto* session : sessions) {
        session->responseIndex = session->outbox.size();
        before.push_back(*session);
    }
    try {
        work();
        runChangedHooks();
        if (beforeCommit) beforeCommit();
        state.commit();
    } catch (...) {
        state.rollBack();
        for (std::size_t i = 0; i < before.size(); ++i) *sessions[i] = std::move(before[i]);
        throw;
    }
}

// A hook can change further users, so this continues until the hooks have run for every changed user.
void World::runChangedHooks() {
    const auto& touched = savedUsers.store(*this).before;
    for (std::set<Key> followed; followed.size() < touched.size();)
        for (auto& [pk, was] : touched)
            if (followed.insert(pk).second && was && findUser(pk)) {
                updateDerivedData(user(pk), [this] { return nextPk(); });
                Changed::run(*this, *was, user(pk));
            }
}

const std::map<Key, Account>& World::accounts() const { return savedAccounts.all(*this); }
const std::map<Key, User>& World::users() const { return savedUsers.all(*this); }
const User* World::findUser(Key pk) const { return savedUsers.find(*this, pk); }

Account& World::account(Key pk) {
    require(accounts().contains(pk), ERR_ACCOUNT_EMPTY);
    return savedAccounts.edit(*this, pk);
}

User& World::user(Key pk) {
    require(users().contains(pk), ERR_USER_EMPTY_FROM_USERPK);
    return savedUsers.edit(*this, pk);
}

Key World::nextPk() { return ++lastPk.edit(*this); }

Account& World::newAccount() {
    const auto pk = nextPk();
    return savedAccounts.edit(*this, pk) = {.pk = pk, .id = urlSafe(newSecret()), .accessType = 2, .linkedId = {}};
}

User& World::newUser(Account& account, const std::string& nickname, const std::string& preset) {
    const auto made = makePlayer(preset, now, [this] { return nextPk(); });
    auto& player = savedUsers.edit(*this, made.pk()) = made;
    player.own().account_pk = account.pk;
    player.own().nickname = nickname;
    account.user_pk = player.pk();
    for (auto& one : player.data.AcceptFriendList)
        user(one.frienduser_pk).data.AcceptFriendList.push_back({one.frienduser_pk, player.pk()});
    Created::run(*this, player, preset);
    beginDay(player);
    return player;
}

void World::remove(const Account& account) {
    const auto pk = account.pk, userPk = account.user_pk;
    if (const auto* leaver = findUser(userPk)) Deleting::run(*this, *leaver);
    for (auto* session : sessions)
        if (session->account == pk) {
            session->account = session->user = 0;
            session->loaded = false;
        }
    state.eraseUser(userPk);
    savedAccounts.erase(*this, pk);
}

void World::setTime(DateTime time) {
    now = time;
    const auto last = std::exchange(lastTime, time);
    if (last.day() != time.day()) beginDays();
    if (floor<std::chrono::seconds>(last.calendar()) == floor<std::chrono::seconds>(time.calendar())) return;
    std::string fault;
    try {
        EachSecond::run(*this);
    } catch (const std::exception& thrown) {
        fault = thrown.what();
    }
    // The same error is logged only once, since a full disk would cause it every second.
    if (!fault.empty() && fault != lastFault) Log::error("a task that runs each second has failed: {}", fault);
    lastFault = std::move(fault);
}

// Each user has a separate transaction, so that an error affects nobody else.
void World::beginDays() {
    const auto attempt = [&](const std::function<void()>& work) {
        try {
            transact(work);
        } catch (const std::exception& fault) {
            Log::error("the start of a new day has failed: {}", fault.what());
        }
    };
    attempt([&] {
        if (const auto day = advanceDay(worldDay.edit(*this), now)) NewWorldDay::run(*this, *day);
    });
    for (auto* session : sessions)
        if (session->user) attempt([&] { beginDay(user(session->user)); });
}

void World::beginDay(User& user) {
    if (const auto day = advanceDay(user.day, now)) NewDay::run(*this, user, *day);
}

Session* World::sessionOf(const User& user) const {
    const auto found = std::ranges::find_if(sessions, [&](auto* one) { return one->loaded && one->user == user.pk(); });
    return found == sessions.end() ? nullptr : *found;
}

C2G_PROCESS_EVENT_ACK World::eventsOfToday() const {
    C2G_PROCESS_EVENT_ACK ack;
    for (auto& event : events)
        if (event.starttime.day() == now.day()) ack.Process_Event.push_back(event);
    return ack;
}

const SInGameEvent* World::event(EVENT_TYPE type) const {
    for (auto& event : events) {
        const auto at = [&](int hour, int minute) {
            return DateTime(event.starttime.day()) + hours(hour) + minutes(minute);
        };
        if (event.eventtype == static_cast<int>(type) && at(event.start_hour, event.start_min) <= now &&
            now < at(event.end_hour, event.end_min))
            return &event;
    }
    return nullptr;
}

}
