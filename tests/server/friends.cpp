#include "devserver/bots.h"
#include "tests/server/world.h"

namespace {
struct ServerFriends : ServerWorld {
    int befriend(Key pk) { return ask<C2G_FRIEND_REQUEST_ACK>(C2G_FRIEND_REQUEST_REQ{pk}).Result; }
    int accept(Key pk) { return ask<C2G_FRIEND_ACCEPT_ACK>(C2G_FRIEND_ACCEPT_REQ{pk}).Result; }
    int unfriend(Key pk) { return ask<C2G_FRIEND_DELETE_ACK>(C2G_FRIEND_DELETE_REQ{pk}).Result; }
    int honor(Key pk) { return ask<C2G_FRIEND_HONOR_ACK>(C2G_FRIEND_HONOR_REQ{pk}).Result; }
    int enter(const String& code) {
        return ask<C2G_FRIEND_REFER_CODE_INSERT_ACK>(C2G_FRIEND_REFER_CODE_INSERT_REQ{code}).Result;
    }
    int reward(int step) { return ask<C2G_FRIEND_REFER_REWARD_ACK>(C2G_FRIEND_REFER_REWARD_REQ{step}).Result; }
};
}

TEST_F(ServerFriends, FriendRequestsNeedAnAnswer) {
    play();
    const auto first = user().pk();
    const auto firstAccount = account;
    play("past-tutorial", {}, "Second");
    const auto second = user().pk();
    EXPECT_EQ(befriend(second), ERR_NOT_FRIENDPK_ISMINE);
    EXPECT_EQ(befriend(botNamed("JustBob")), ERR_MAX_OTHERUSER_FRIEND_COUNT);
    EXPECT_EQ(befriend(first), 0);
    EXPECT_EQ(befriend(first), ERR_ALREADY_REQUEST_USER);
    EXPECT_EQ(accept(first), ERR_NOT_REQUEST_USER);
    EXPECT_EQ(honor(first), ERR_NOT_FRIEND_USER);

    const auto secondAccount = std::exchange(account, firstAccount);
    reconnect();
    reconnect();
    EXPECT_EQ(user().data.Friend_Request_Count, 1)
        << "a friend request must be announced at each login until it is answered";
    EXPECT_EQ(accept(second), 0);
    EXPECT_EQ(befriend(second), ERR_ALREADY_FRIEND_USER);
    EXPECT_EQ(honor(second), 0);
    EXPECT_EQ(honor(second), ERR_NOT_POSSTIBLE_HONOR);

    account = secondAccount;
    reconnect();
    EXPECT_EQ(user().data.Friend_Count, 1);
    reconnect();
    EXPECT_EQ(user().data.Friend_Count, 0) << "a new friend must be announced only at the first login";
    change([&](User&) { world->remove(world->account(world->findUser(first)->own().account_pk)); });
    EXPECT_THAT(user().data.AcceptFriendList, ElementsAre());
}

TEST_F(ServerFriends, OnlyPlayersWhoCanBeAskedAreSuggested) {
    play();
    const auto first = user().pk();
    const auto nearest = [&] { return dataOf(*world, user()).RecommendFriendList.at(0).pk; };
    play("past-tutorial", {}, "Second");
    EXPECT_EQ(nearest(), first);
    change([&](User&) { world->user(first).data.RequestFriendList.resize(30); });
    EXPECT_NE(nearest(), first);
}

TEST_F(ServerFriends, BothPlayersAreToldWhenAFriendshipEnds) {
    play();
    const auto first = user().pk();
    auto other = session;
    play("past-tutorial", {}, "Second");
    world->sessions = {&session, &other};
    const auto second = user().pk();
    EXPECT_EQ(befriend(first), 0);
    std::swap(session, other);
    EXPECT_EQ(befriend(second), 0) << "a request to a player who has already sent one must accept theirs";
    other.outbox.clear();
    EXPECT_EQ(unfriend(second), 0);
    std::swap(session, other);
    EXPECT_EQ(received<C2G_FRIEND_DELETE_ACK>().OtherUserPK, first);
    EXPECT_EQ(received<C2G_FRIEND_DELETE_ACK>().DeleteCount, 0);
}

TEST_F(ServerFriends, FriendsSeeANewLeaderAtOnce) {
    play();
    const auto first = user().pk();
    auto other = session;
    play("returning", {}, "Second");
    world->sessions = {&session, &other};
    change([&](User& second) { second.data.AcceptFriendList = {{second.pk(), first}}; });
    change([](User& second) { second.own().leadersoldier_pk = second.data.SoldierDataList.at(1).soldier_pk; });
    std::swap(session, other);
    EXPECT_EQ(received<C2G_FRIEND_ACCEPT_ACK>().AcceptFriend.otheruser_leadersoldier_code, 1054);
}

TEST_F(ServerFriends, PlayersCanEndFiveFriendshipsADay) {
    play("returning");
    for (auto* name : {"Hazel", "こたつ将軍", "Marzipan", "TeaFirst", "月見うどん"})
        EXPECT_EQ(unfriend(botNamed(name)), 0);
    EXPECT_THAT(world->findUser(botNamed("Hazel"))->data.AcceptFriendList, ElementsAre());
    EXPECT_EQ(unfriend(botNamed("Hazel")), ERR_NOT_FRIEND_USER);
    EXPECT_EQ(unfriend(botNamed("Barnacle")), ERR_NOT_POSSIBLE_DELETE_FRIEND);
    world->setTime(world->now + 24h);
    EXPECT_EQ(unfriend(botNamed("Barnacle")), 0);
}

TEST_F(ServerFriends, RenewedFriendshipsBringNoSecondFavour) {
    play("returning");
    const auto hazel = botNamed("Hazel");
    const auto borrow = [&] { return ask<C2G_DUNGEON_ENTER_ACK>(C2G_DUNGEON_ENTER_REQ{1101001, hazel}).Result; };
    EXPECT_EQ(honor(hazel), 0);
    EXPECT_EQ(borrow(), 0);
    EXPECT_EQ(unfriend(hazel), 0);
    ask<C2G_REWARD_DUNGEON_CLEAR_ACK>(C2G_REWARD_DUNGEON_CLEAR_REQ{1101001, 3, 50, hazel, {}, 1});
    EXPECT_EQ(befriend(hazel), 0);
    session.outbox.clear();
    world->setTime(noon + 6s);
    EXPECT_EQ(received<C2G_FRIEND_ACCEPT_ACK>().AcceptFriend.friendhonortime, DateTime(2024, 5, 2));
    EXPECT_EQ(honor(hazel), ERR_NOT_POSSTIBLE_HONOR);
    EXPECT_EQ(borrow(), ERR_FRIEND_USEDUNGEON);
    world->setTime(noon + 12h);
    EXPECT_EQ(honor(hazel), 0);
    EXPECT_EQ(borrow(), 0);
}

TEST_F(ServerFriends, BotsAreOnlineEveryDay) {
    play("returning");
    world->setTime(noon + 100 * 24h);
    for (auto& one : dataOf(*world, user()).AcceptFriendList)
        EXPECT_LT(world->now - one.otheruser_lastlogouttime, 24h) << *one.otheruser_nickname;
    const auto mira = ask<C2G_FRIEND_SEARCH_ACK>(C2G_FRIEND_SEARCH_REQ{"mira"}).RecommendFriend.at(0);
    EXPECT_EQ(mira.lastlogouttime, noon);
}

TEST_F(ServerFriends, BotsThatAnswerCountAsOnline) {
    play();
    EXPECT_EQ(befriend(botNamed("Turnip")), 0);
    world->setTime(noon + 5s);
    EachSecond::run(*world);
    const auto friends = dataOf(*world, user()).AcceptFriendList;
    ASSERT_EQ(friends.size(), 1u);
    EXPECT_EQ(friends[0].otheruser_lastlogouttime, world->now);
}

TEST_F(ServerFriends, TheSearchIgnoresCase) {
    play("past-tutorial", {}, "HAZEL");
    EXPECT_EQ(ask<C2G_FRIEND_SEARCH_ACK>(C2G_FRIEND_SEARCH_REQ{"hazel"}).RecommendFriend.size(), 2u);
    EXPECT_EQ(ask<C2G_FRIEND_SEARCH_ACK>(C2G_FRIEND_SEARCH_REQ{"haze"}).Result, ERR_FRIEND_SEARCH_FAIL);
}

TEST_F(ServerFriends, AnInvitationCountsOnce) {
    play();
    const auto host = account;
    const auto code = received<C2G_FRIEND_REFER_INFO_ACK>().unique_code;
    EXPECT_EQ(enter(code), ERR_FRIEND_REFER_MY_CODE_INSERT);
    EXPECT_EQ(reward(1), ERR_FRIEND_REFER_REWARD_STATE);
    play("past-tutorial", {}, "Second");
    EXPECT_EQ(enter("nobody's"), ERR_FRIEND_REFER_UNIQUE_CODE_NOT_EXISTS);
    EXPECT_EQ(enter(code), 0);
    EXPECT_EQ(enter(code), ERR_FRIEND_REFER_REGISTERED_CODE);

    account = host;
    reconnect();
    EXPECT_EQ(reward(1), 0);
    for (const int step : {0, 1, 2, 7}) EXPECT_EQ(reward(step), ERR_FRIEND_REFER_REWARD_STATE) << step;
}
