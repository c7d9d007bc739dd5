#include "devserver/chat.h"
#include "tests/server/world.h"

namespace {
struct ServerChat : ServerWorld {
    static constexpr int board = 16;  // a board without posts of bots

    C2G_REQUEST_SOLDIER_VISITORBOOK_ACK read(int number = board) {
        return ask<C2G_REQUEST_SOLDIER_VISITORBOOK_ACK>(C2G_REQUEST_SOLDIER_VISITORBOOK_REQ{number, 1, 1});
    }
    int write(const std::string& text) {
        return ask<C2G_WRITE_SOLDIER_VISITORBOOK_ACK>(C2G_WRITE_SOLDIER_VISITORBOOK_REQ{board, text}).Result;
    }
    int like(const std::string& writer) {
        return ask<C2G_LIKE_SOLDIER_VISITORBOOK_ACK>(C2G_LIKE_SOLDIER_VISITORBOOK_REQ{board, writer}).Result;
    }
    C2G_MARK_SOLDIER_VISITORBOOK_ACK score(int points) {
        return ask<C2G_MARK_SOLDIER_VISITORBOOK_ACK>(C2G_MARK_SOLDIER_VISITORBOOK_REQ{board, points, 1});
    }
};
}

TEST_F(ServerChat, UnfitChatLinesAreRefused) {
    play();
    const std::pair<std::string, int> cases[] = {{fmt::format("{:a<40}", ""), 0},
                                                 {"👨‍👩‍👧 ❤️", 0},
                                                 {fmt::format("{:a<39}🔥", ""), ERR_MESSAGE_LENGTH_ISOVER},
                                                 {"", ERR_MESSAGE_NOTMAKE},
                                                 {"  ", ERR_MESSAGE_NOTMAKE},
                                                 {"a\tb", ERR_MESSAGE_NOTMAKE},
                                                 {"a\xC3", ERR_MESSAGE_NOTMAKE},
                                                 {"mud\u200Dwick", ERR_MESSAGE_NOTMAKE}};
    for (auto& [text, result] : cases) {
        const auto ack = ask<C2G_CHAT_MESSAGE_ACK>(C2G_CHAT_MESSAGE_REQ{text, 2});
        EXPECT_EQ(ack.Result, result) << text;
        EXPECT_EQ(ack.MessageType, result ? 0 : 1) << text;
    }
    for (const int channel : {-2, 0, 1000})
        EXPECT_NE(ask<C2G_CHAT_CHANNEL_SETTING_ACK>(C2G_CHAT_CHANNEL_SETTING_REQ{channel}).Result, 0);
}

TEST_F(ServerChat, TooManyLinesAtOnceAreRefused) {
    const auto join = [&] { ask<C2G_CHAT_CHANNEL_SETTING_ACK>(C2G_CHAT_CHANNEL_SETTING_REQ{-1}); };
    const auto say = [&] { return ask<C2G_CHAT_MESSAGE_ACK>(C2G_CHAT_MESSAGE_REQ{"Hello"}).Result; };
    play();
    join();
    auto other = session;
    play("past-tutorial", {}, "Robin");
    join();
    world->sessions = {&session, &other};
    other.outbox.clear();
    for (int i = 0; i < 3000; ++i) say();
    EXPECT_EQ(say(), ERR_CHAT_BAN);
    EXPECT_EQ(other.outbox.size(), 5u);
    world->setTime(noon + 1s);
    EXPECT_EQ(say(), 0);
    EXPECT_EQ(say(), ERR_CHAT_BAN);
    EXPECT_EQ(other.outbox.size(), 6u);
}

TEST_F(ServerChat, BotsDontRepeatRecentLines) {
    BotTalk talk(1);
    std::string last;
    for (int line = 0; line < 100; ++line) {
        const auto said = talk.line("guild", "Anvil");
        EXPECT_NE(said, last);
        last = said;
    }
    std::set<std::string> first;
    for (int seed = 0; seed < 100; ++seed) first.insert(BotTalk(seed).line("guild", "Anvil"));
    EXPECT_GT(first.size(), 5u) << "the first line must differ from start to start";
}

// Otherwise, somebody who has just spoken would be listed as offline for hours.
TEST_F(ServerChat, BotsThatSpeakCountAsOnline) {
    play();
    ask<C2G_CHAT_CHANNEL_SETTING_ACK>(C2G_CHAT_CHANNEL_SETTING_REQ{-1});
    world->sessions = {&session};
    Chatter chatter;
    chatter.run(*world);  // the first call never says anything
    world->setTime(noon + 90s);
    session.outbox.clear();
    chatter.run(*world);
    const auto line = received<C2G_CHAT_MESSAGE_ACK>().ChatMsg.value_or("");
    const auto name = line.substr(0, line.find("\r\n"));
    const auto found = ask<C2G_FRIEND_SEARCH_ACK>(C2G_FRIEND_SEARCH_REQ{name}).RecommendFriend;
    EXPECT_EQ(found.at(0).lastlogouttime, world->now) << name;
}

TEST_F(ServerChat, AReviewIsPaidOnce) {
    play("past-tutorial", {"cash=7"});
    EXPECT_EQ(ask<C2G_REVIEW_ACK>(C2G_REVIEW_REQ{1}).Cash, 57);
    EXPECT_EQ(ask<C2G_REVIEW_ACK>(C2G_REVIEW_REQ{1}).Result, ERR_REVIEW_RECEIPT);
}

TEST_F(ServerChat, PostsFollowTheirWritersNameAndDeletion) {
    play();
    const auto mira = session;
    EXPECT_EQ(write(std::string(101, 'a')), ERR_MESSAGE_LENGTH_ISOVER);
    EXPECT_EQ(write("Brave."), 0);
    EXPECT_EQ(write("Again."), ERR_ALREADY_MESSAGE_BOARD);
    EXPECT_EQ(like("Mira"), ERR_ALREADY_LIKE_MESSAGE);
    score(1);
    score(5);

    session = {};
    play("past-tutorial", {}, "Robin");
    EXPECT_EQ(like("Mira"), 0);
    EXPECT_NE(score(6).Result, 0);
    EXPECT_EQ(score(2).MarkCount, 3.5f);
    EXPECT_EQ(ask<C2G_DELETE_SOLDIER_VISITORBOOK_ACK>(C2G_DELETE_SOLDIER_VISITORBOOK_REQ{board, 1}).Result,
              ERR_FAIL_DELETE_MESSAGE);
    world->transact([&] { world->user(mira.user).own().nickname = "Mirabel"; });

    restart(noon);
    reconnect();
    EXPECT_EQ(like("Mirabel"), ERR_ALREADY_LIKE_MESSAGE);
    const auto post = read().SelectLikeTop3List.at(0);
    EXPECT_EQ(std::tuple(post.nickname, post.bookmessage, post.likecount), std::tuple("Mirabel", "Brave.", 1));

    world->transact([&] { world->remove(world->account(mira.account)); });
    EXPECT_TRUE(read().SelectTop10List.empty());
    EXPECT_EQ(read().MarkCount, 2);
    EXPECT_NE(read(0).Result, 0);
}
