#include <gmock/gmock.h>

#include "data/load.h"
#include "devserver/handler.h"
#include "engine/assets.h"
#include "engine/log.h"
#include "tests/fuzz.h"

using namespace Server;
using namespace std::chrono_literals;
using testing::ElementsAre;
using testing::HasSubstr;
namespace fs = std::filesystem;

namespace {
// No battle has a handler yet: this one pays for a victory, and for a defeat before it refuses.
C2G_DESTINYTOWER_CLEAR_ACK pay(World&, User& user, const C2G_DESTINYTOWER_CLEAR_REQ& request) {
    user.data.UserData.gold += 100;
    return {.Result = static_cast<std::uint16_t>(request.win ? ERR_SUCCESS : ERR_NOT_FOUND_TOWER_ID)};
}
const Handler paid{pay, Handler::once};

struct ServerWorld : testing::Test {
    const fs::path folder = fs::path(testing::TempDir()) / ("server_" + std::to_string(getpid()));
    const DateTime noon{2024, 5, 1, 12};
    std::optional<World> world;
    Session session;
    std::vector<std::string> warnings;

    ServerWorld() {
        Assets::folders(BUILD "/content", folder);
        loadData(BUILD "/content");
        Log::listen([this](Log::Level level, const std::string& text) {
            if (level != Log::Level::note) warnings.push_back(text);
        });
        restart(noon);
    }
    ~ServerWorld() override {
        Log::listen({});
        fs::remove_all(folder);
        EXPECT_THAT(warnings, ElementsAre());
    }

    void restart(DateTime now) {
        world.emplace(now, 1);
        session = {};
        world->sessions = {&session};
    }
    std::vector<Message> tell(const Message& request) {
        session.outbox.clear();
        handle(*world, session, request);
        return session.outbox;
    }
    template <class Ack, class Req>
    Ack ask(const Req& request) {
        for (auto& message : tell(Message::of(request)))
            if (message.id == packetOf<Ack>) return decode<Ack>(message.body);
        throw std::runtime_error("no " + nameOf(packetOf<Ack>));
    }
    C2G_ACCOUNT_LOGIN_ACK login(const String& account = {}) {
        return ask<C2G_ACCOUNT_LOGIN_ACK>(
            C2G_ACCOUNT_LOGIN_REQ{.Account_Type = account.has_value(), .Account = account, .ModelName = "test"});
    }
    int create(const std::string& name) { return ask<C2G_USER_CREATE_ACK>(C2G_USER_CREATE_REQ{name}).Result; }
    String newPlayer(const std::string& name = "Mira") {
        const auto account = login().Account;
        EXPECT_EQ(create(name), 0);
        return account;
    }
    C2G_USER_DATA_ACK1 load() { return ask<C2G_USER_DATA_ACK1>(C2G_USER_DATA_REQ{}); }
};
}

TEST_F(ServerWorld, AUserSurvivesARestart) {
    world->newPlayer = playerSeed("raw", {"keys=2"});
    const auto account = newPlayer();
    EXPECT_EQ(ask<C2G_USER_TUTORIAL_ACK>(C2G_USER_TUTORIAL_REQ{1}).SideTutorial, 1);
    EXPECT_EQ(ask<C2G_USER_TUTORIAL_ACK>(C2G_USER_TUTORIAL_REQ{4}).SideTutorial, 5);
    const auto before = load().UserData;

    restart(noon + 13min);
    EXPECT_EQ(login(account).UserExist, 1);
    const auto after = load();
    EXPECT_EQ(after.UserData.nickname, "Mira");
    EXPECT_EQ(after.UserData.sidetutorial, 5);
    EXPECT_EQ(after.KeyDataList.at(0).key_count, 4) << "a key in six minutes";

    EXPECT_NE(newPlayer("Other"), account);
    EXPECT_GT(load().UserData.user_pk, before.leadersoldier_pk);
}

TEST_F(ServerWorld, ADamagedUserIsRefusedAndKept) {
    const auto account = newPlayer();
    const auto file = "users/" + std::to_string(session.user->pk()) + ".user";
    Assets::write(file, "\x12\x7F");
    restart(noon);
    EXPECT_THAT(std::exchange(warnings, {}), ElementsAre(HasSubstr("damaged")));
    EXPECT_EQ(login(account).Result, ERR_USER_EMPTY_FROM_USERPK);
    newPlayer("Other");
    EXPECT_EQ(Assets::read(file), "\x12\x7F");
}

TEST_F(ServerWorld, AnAccountThatLeftIsGone) {
    const auto account = newPlayer();
    EXPECT_EQ(ask<C2G_ACCOUNT_LEAVE_ACK>(C2G_ACCOUNT_LEAVE_REQ{}).Result, 0);
    EXPECT_EQ(load().Result, ERR_ACCOUNT_NOT_LOGIN);
    restart(noon);
    EXPECT_EQ(login(account).Result, ERR_ACCOUNT_EMPTY);
}

TEST_F(ServerWorld, ChoosesAmongNicknames) {
    newPlayer("Taken");
    login();
    const std::pair<std::string, int> table[] = {
        {"", ERR_USER_NICK_NOTMAKE},     {"123456789", ERR_USER_NICK_NOTMAKE}, {"🐺🐺🐺🐺a", ERR_USER_NICK_NOTMAKE},
        {"../a", ERR_USER_NICK_NOTMAKE}, {"mudwick", ERR_USER_NICK_NOTMAKE},   {"a b", ERR_USER_NICK_CONTAIN_SPACE},
        {"Taken", ERR_USER_NICK_EQUAL},  {"あいうえおかきく", ERR_SUCCESS},    {"Second", ERR_USER_EXIST},
    };
    for (auto& [name, result] : table) EXPECT_EQ(create(name), result) << name;
}

TEST_F(ServerWorld, NothingGetsAMadeUpSuccess) {
    EXPECT_EQ(ask<C2G_USER_TUTORIAL_ACK>(C2G_USER_TUTORIAL_REQ{1}).Result, ERR_ACCOUNT_NOT_LOGIN);
    EXPECT_EQ(tell(Message::of(C2G_USER_DATA_REQ{})).size(), 5u) << "the game waits for the last part";
    newPlayer();
    EXPECT_NE(ask<C2G_GUILD_BUILD_ACK>(C2G_GUILD_BUILD_REQ{}).Result, 0);
    EXPECT_NE(decode<C2G_USER_TUTORIAL_ACK>(tell({PACKET::C2G_USER_TUTORIAL_REQ, "\x08"}).at(0).body).Result, 0);
    EXPECT_THAT(std::exchange(warnings, {}),
                ElementsAre(HasSubstr("C2G_GUILD_BUILD_REQ"), HasSubstr("C2G_USER_TUTORIAL_REQ")));
    for (auto silent : {PACKET::C2G_SERVER_HEARTBEAT_ACK, PACKET::C2G_CLIENT_PLAY_INFO_REQ, PACKET::C2G_WXYZABCD_REQ})
        EXPECT_TRUE(tell({silent, ""}).empty());
}

TEST_F(ServerWorld, ARepeatedReportPaysOnce) {
    const auto account = newPlayer();
    const auto gold = load().UserData.gold;
    const auto report = [&](bool win, std::int16_t seconds) {
        const auto ack =
            ask<C2G_DESTINYTOWER_CLEAR_ACK>(C2G_DESTINYTOWER_CLEAR_REQ{.win = win, .ClearTimetick = seconds});
        EXPECT_EQ(ack.Result == 0, win);
        return load().UserData.gold - gold;
    };
    EXPECT_EQ(report(true, 50), 100);
    restart(noon);
    login(account);
    EXPECT_EQ(report(true, 50), 100);
    EXPECT_EQ(report(false, 60), 100) << "a refusal takes back what was done";
    EXPECT_EQ(report(true, 70), 200);
}

TEST_F(ServerWorld, CountsEachDayOnce) {
    const auto account = newPlayer();
    const auto attendance = [&] {
        const auto days = ask<C2G_ATTENDANCE_CHECK_ACK>(C2G_USER_DATA_REQ{}).AttendanceData;
        return std::pair<int, int>(days.chacknum, days.straight);
    };
    EXPECT_EQ(attendance(), std::pair(1, 1));
    EXPECT_EQ(attendance(), std::pair(1, 1));
    session.outbox.clear();
    world->setTime(noon + 12h);
    EXPECT_EQ(decode<C2G_ATTENDANCE_CHECK_ACK>(session.outbox.at(0).body).AttendanceData.straight, 2);
    restart(noon + 72h);
    login(account);
    EXPECT_EQ(attendance(), std::pair(3, 1));
}

namespace {
struct Fuzz : ServerWorld {};
}

TEST_F(Fuzz, AnyRequest) {
    const auto account = newPlayer();
    const auto sample = [](const Message& request) {
        const auto id = static_cast<int>(request.id);
        return std::string{static_cast<char>(id), static_cast<char>(id >> 8)} + request.body;
    };
    fuzz({sample(Message::of(C2G_ACCOUNT_LOGIN_REQ{.Account_Type = 1, .Account = account, .ModelName = "test"})),
          sample(Message::of(C2G_ACCOUNT_LOGIN_REQ{.ModelName = "test", .AccessType = 2})),
          sample(Message::of(C2G_ACCOUNT_INTERLOCK_REQ{"someone@example.org", 4})),
          sample(Message::of(C2G_ACCOUNT_LEAVE_REQ{1})), sample(Message::of(C2G_USER_CREATE_REQ{"ミラ"})),
          sample(Message::of(C2G_USER_DATA_REQ{1, 1, 1})), sample(Message::of(C2G_CHAT_MESSAGE_REQ{"hello"}))},
         [&](const std::string& bytes) {
             if (bytes.size() < 2) return;
             const auto id = static_cast<PACKET>(std::uint8_t(bytes[0]) | std::uint8_t(bytes[1]) << 8);
             const auto told = tell({id, bytes.substr(2)});
             EXPECT_EQ(std::ranges::count(told, answerOf(id), &Message::id), isAnswered(id)) << nameOf(id);
         });
    warnings.clear();
    restart(noon);  // all that was saved can be read
}
