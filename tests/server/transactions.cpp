#include <sqlite3.h>
#include <sys/wait.h>

#include <thread>

#include "devserver/bots.h"
#include "devserver/saved.h"
#include "tests/server/world.h"

namespace {
// A feature that only exists for these tests: a present of gold to a bot. It uses a request that the game never
// sends. The user pays last, so that a refusal has something to roll back.
const PerUser<int> presents{"presents"};
const Shared<std::vector<Key>> givers{"givers"};

C2G_USE_COUPON_ACK give(World& world, User& user, const C2G_USE_COUPON_REQ& request) {
    auto& other = world.user(bots().front().pk);
    grant(world, other, {Goods::gold, request.Rewardcode});
    sendMail(world, other, 3010, &user);
    ++presents.edit(world, user);
    givers.edit(world).push_back(user.pk());
    world.sendBeforeResponse(user, C2G_SERVER_TIME_ACK{});
    pay(world, user, Goods::gold, request.Rewardcode);
    return {};
}
const Handler given{give};

struct Transactions : ServerWorld {
    int give(std::int16_t gold) { return ask<C2G_USE_COUPON_ACK>(C2G_USE_COUPON_REQ{gold}).Result; }
    const User& other() { return *world->findUser(bots().front().pk); }
    void expectPresents(int count, int gold, int held) {
        EXPECT_EQ(presents.read(*world, user()), count);
        EXPECT_EQ(std::ssize(givers.read(*world)), count);
        EXPECT_EQ(std::ssize(other().data.MailBoxDataList), count);
        EXPECT_EQ(user().own().gold, held - gold);
        EXPECT_EQ(other().own().gold, 20000 + gold);
    }
};
}

TEST_F(Transactions, TransactionsAreCompleteOrRolledBack) {
    play("past-tutorial", {"gold=500"});
    Session theirs;
    theirs.user = other().pk();
    theirs.loaded = true;
    world->sessions.push_back(&theirs);

    EXPECT_EQ(give(501), ERR_USER_WANT_MONEY);
    EXPECT_THAT(receivedIds(), ElementsAre(PACKET::C2G_USE_COUPON_ACK));
    EXPECT_TRUE(theirs.outbox.empty());
    expectPresents(0, 0, 500);

    EXPECT_EQ(give(200), 0);
    EXPECT_THAT(receivedIds(), ElementsAre(PACKET::C2G_SERVER_TIME_ACK, PACKET::C2G_USE_COUPON_ACK));
    EXPECT_EQ(decode<C2G_MAILBOX_LOAD_ACK>(theirs.outbox.at(0).body).Mail.at(0).sendusername, "Mira");
    EXPECT_EQ(give(200), 0) << "an identical request must be carried out again";
    restart(noon);
    reconnect();
    expectPresents(2, 400, 500);

    ask<C2G_USER_NICKNAME_CHANGE_ACK>(C2G_USER_NICKNAME_CHANGE_REQ{"Renamed"});
    EXPECT_EQ(dataOf(*world, other()).MailBoxDataList.at(0).sendusername, "Renamed");
    send(Message::of(C2G_ACCOUNT_LEAVE_REQ{}));
    EXPECT_TRUE(presents.all(*world).empty());
}

TEST_F(Transactions, ChangesThatCantBeSavedAreRolledBack) {
    play();
    // Bots have keys above 1000, so only the bot that gets the present can't be saved.
    sqlite3* db = nullptr;
    sqlite3_open((folder / "world.db").c_str(), &db);
    ASSERT_EQ(sqlite3_exec(db,
                           "CREATE TRIGGER full BEFORE INSERT ON saved WHEN NEW.kind = 'user' AND NEW.key > 1000 "
                           "BEGIN SELECT RAISE(ABORT, 'the disk is full'); END",
                           nullptr, nullptr, nullptr),
              SQLITE_OK);
    sqlite3_close(db);
    EXPECT_EQ(give(1), ERR_NOT_SUCCESS_STOREPRODURES);
    EXPECT_THAT(std::exchange(warnings, {}), ElementsAre(HasSubstr("the disk is full")));
    expectPresents(0, 0, 20000);
    restart(noon);
    reconnect();
    expectPresents(0, 0, 20000);
}

TEST_F(Transactions, AnsweredRequestsSurviveAKill) {
    play();
    int done = 0;
    for (int round = 0; round < 10; ++round) {
        world.reset();
        int answers[2];
        ASSERT_EQ(pipe(answers), 0);
        const auto server = fork();
        if (server == 0) {
            restart(noon);
            reconnect();
            while (give(1) == 0 && write(answers[1], "!", 1) == 1) continue;
            _exit(1);
        }
        close(answers[1]);
        for (char one; read(answers[0], &one, 1) == 1; ++done) {
            std::this_thread::sleep_for(round * 700us);
            kill(server, SIGKILL);
        }
        close(answers[0]);
        int status = 0;
        waitpid(server, &status, 0);
        ASSERT_EQ(WTERMSIG(status), SIGKILL);

        restart(noon);
        reconnect();
        const int saved = presents.read(*world, user());
        ASSERT_THAT(saved, testing::AnyOf(done, done + 1))
            << "after a kill, all answered gifts must be stored, and at most one more";
        done = saved;
        expectPresents(done, done, 20000);
    }
}

TEST_F(Transactions, CopiesAreCompleteAndCanReplaceTheFile) {
    play();
    EXPECT_EQ(give(1), 0);
    copy_file(folder / "world.db", folder / "copy");
    EXPECT_EQ(give(1), 0);
    rename(folder / "copy", folder / "world.db");
    EXPECT_EQ(give(1), ERR_NOT_SUCCESS_STOREPRODURES);
    EXPECT_THAT(std::exchange(warnings, {}), ElementsAre(HasSubstr("replaced")));
    restart(noon);
    reconnect();
    expectPresents(1, 1, 20000);
}

TEST_F(Transactions, CrashesDamageNeitherTheFileNorACopyInItsPlace) {
    play();
    EXPECT_EQ(give(1), 0);
    copy_file(folder / "world.db", folder / "copy");
    EXPECT_EQ(give(1), 0);
    enum { whole, firstPageSpoilt, replaced };
    for (const auto file : {whole, firstPageSpoilt, replaced}) {
        world.reset();
        const auto server = fork();
        if (server == 0) {
            sqlite3* db = nullptr;
            sqlite3_open((folder / "world.db").c_str(), &db);
            sqlite3_exec(db, "BEGIN; UPDATE saved SET bytes = NULL; PRAGMA user_version = 1", nullptr, nullptr,
                         nullptr);
            _exit(sqlite3_db_cacheflush(db));  // ends within a transaction, after writing its changes to the file
        }
        int status = -1;
        waitpid(server, &status, 0);
        ASSERT_EQ(status, 0);
        if (file == firstPageSpoilt) std::fstream(folder / "world.db") << std::string(512, '?');
        if (file == replaced) rename(folder / "copy", folder / "world.db");
        restart(noon);
        reconnect();
        const int presents = file == replaced ? 1 : 2;
        expectPresents(presents, presents, 20000);
    }
}

TEST_F(Transactions, DamagedUsersAreRefusedButKept) {
    play();
    const auto pk = user().pk();
    const auto damaged = account;
    Database(folder / "world.db").write(std::array{Database::Change{"user", pk, "\x0A\x7F"}});
    restart(noon);
    EXPECT_THAT(std::exchange(warnings, {}), ElementsAre(HasSubstr("damaged")));
    EXPECT_EQ(login(damaged).Result, ERR_USER_EMPTY_FROM_USERPK);
    play("raw", {}, "Other");
    EXPECT_EQ(Database(folder / "world.db").read("user").at(pk), "\x0A\x7F");
    EXPECT_EQ(status(folder / "world.db").permissions() & ~std::filesystem::perms::owner_all,
              std::filesystem::perms::none);
}

TEST_F(Transactions, ErrorsNameTheDamagedFileAndTheRemedy) {
    const auto file = folder / "world.db";
    const auto expectTold = [&] {
        EXPECT_THAT([&] { restart(noon); }, testing::ThrowsMessage<std::runtime_error>(testing::AllOf(
                                                HasSubstr(file), HasSubstr("damaged"), HasSubstr("move it away"))));
    };
    play();
    world.reset();
    const auto size = file_size(file);
    std::fstream(file).seekp(4096) << std::string(size - 4096, '?');
    expectTold();
    std::ofstream(file) << std::string(size, '?');
    expectTold();
    std::filesystem::remove(file);
    restart(noon);
}

TEST(SavedForm, NewMembersHaveTheirDefault) {
    struct Old {
        int tries = 5;
        std::map<Key, std::string> names;
        std::array<std::int8_t, 2> places{};
    };
    struct New {
        int tries = 5;
        std::map<Key, std::string> names;
        std::array<std::int8_t, 2> places{};
        int lives = 3;
    };
    const auto now = SavedForm::from<New>(SavedForm::bytesOf(Old{0, {{-7, "\xFF"}, {8, ""}}, {0, -1}}));
    EXPECT_EQ(now.tries, 0);
    EXPECT_THAT(now.names, ElementsAre(std::pair(-7, "\xFF"), std::pair(8, "")));
    EXPECT_THAT(now.places, ElementsAre(0, -1));
    EXPECT_EQ(now.lives, 3);
    EXPECT_EQ(SavedForm::from<Old>(SavedForm::bytesOf(now)).tries, 0)
        << "an older server must be able to read data with a new member";
}
