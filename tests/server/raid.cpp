#include "data/raid.h"

#include "data/tables.h"
#include "devserver/raid.h"
#include "tests/server/world.h"

namespace {
constexpr std::int32_t bossStage = 1101010;

// The player has bots as friends. On this day, none of them finds a beast before 7:00.
struct ServerRaid : ServerWorld {
    // At this time, a beast is found whose price in keys differs from its number of attacks. So the tests would notice
    // if one was taken for the other.
    const DateTime morning{2024, 5, 7, 2, 1};
    Session other;
    Key room = 0;

    ServerRaid() {
        restart(morning);
        play("returning", {"keys=50"});
        room = wakeBeast().UP;
    }

    SRaidRoomInfo wakeBeast() {
        std::optional<SRaidRoomInfo> found;
        change([&](User& user) { found = Raids::wake(*world, user, bossStage, true); });
        return found.value_or(SRaidRoomInfo{});
    }
    // Adds a second player, by default as a friend of the first.
    void addPlayer(bool asFriend = true) {
        world->sessions.push_back(&other);
        world->newPlayerPreset = playerPreset("returning", {"keys=50", "friends=[]"});
        actAs(other, [&] {
            login();
            create("Robin");
            load();
        });
        if (asFriend)
            world->transact([&] {
                world->user(session.user).data.AcceptFriendList.push_back({session.user, other.user});
                world->user(other.user).data.AcceptFriendList.push_back({other.user, session.user});
            });
    }
    void actAs(Session& who, const std::function<void()>& work) {
        std::swap(session, who);
        world->sessions[0] = &session;
        work();
        std::swap(session, who);
    }
    std::vector<Key> team() const { return {user().data.SoldierDataList.at(0).soldier_pk}; }
    int start() {
        return ask<C2G_RAID_BATTLESTART_ACK>(C2G_RAID_BATTLESTART_REQ{.RoomNum = room, .EnterSoldierPKList = team()})
            .Result;
    }
    int report(int damage) {
        return ask<C2G_RAID_BATTLEEND_ACK>(C2G_RAID_BATTLEEND_REQ{.RoomNum = room, .Damage = damage}).Result;
    }
    C2G_RAID_REWARD_ACK collect() { return ask<C2G_RAID_REWARD_ACK>(C2G_RAID_REWARD_REQ{.RoomNum = room}); }
    C2G_RAID_SEARCH_DETAIL_ACK look() {
        return ask<C2G_RAID_SEARCH_DETAIL_ACK>(C2G_RAID_SEARCH_DETAIL_REQ{.RoomNum = room});
    }
    std::vector<SRaidRoomInfo> rooms() { return ask<C2G_RAID_SEARCH_ACK>(C2G_RAID_SEARCH_REQ{}).RoomInfoList; }
    std::size_t mails() const { return user().data.MailBoxDataList.size(); }
    void setTime(DateTime now) {
        world->setTime(now);
        EachSecond::run(*world);
    }
};
}

TEST_F(ServerRaid, BossStagesWakeOneBeastOfTheirLevel) {
    EXPECT_EQ(rooms().size(), 1u);
    EXPECT_EQ(wakeBeast().UP, 0) << "no second beast must appear while the first one lives";
    const auto told = rooms().at(0);
    EXPECT_EQ(std::pair(Raid::levelOf(told.BC), told.LV), std::pair(1, 1));
    EXPECT_EQ(std::pair(told.Hp, told.RS), std::pair(told.MH, std::uint8_t{0}));
    EXPECT_THAT(told.UC, ElementsAre(session.user));
    EXPECT_EQ(told.ET, morning + 4h);
    const std::pair<int, int> levels[] = {{1103010, 1}, {1104005, 2}, {1206010, 3}, {2102010, 5}, {2304010, 7}};
    for (auto [stage, level] : levels) EXPECT_EQ(Raids::beastLevel(stage), level) << stage;
    change([&](User& user) {
        EXPECT_FALSE(Raids::wake(*world, user, 1101001, true)) << "a stage without a boss must not wake a beast";
    });
}

TEST_F(ServerRaid, DamageNeedsAnOpenAttackAndHitPointsLeft) {
    EXPECT_EQ(report(100), ERR_NOT_OPEN_RAIDROOM);
    EXPECT_EQ(start(), 0);
    const int cost = tables().MemRaidChanceLimitData.find(Raid::kindOf(rooms()[0].BC))->KeyValue;
    EXPECT_EQ(keys(), 50 - cost);
    EXPECT_EQ(report(-5), ERR_NOT_OPEN_RAIDROOM);
    EXPECT_EQ(report(100), 0);
    EXPECT_EQ(report(100), ERR_NOT_OPEN_RAIDROOM);
    const auto seen = look();
    ASSERT_EQ(seen.RoomUserList.size(), 1u);
    EXPECT_EQ(std::pair(seen.RoomUserList[0].AC, seen.RoomUserList[0].DM), std::pair(std::uint8_t{1}, 100));
    EXPECT_EQ(seen.RoomInfo.Hp, seen.RoomInfo.MH - 100);

    for (int attack = 2; attack <= 5; ++attack) EXPECT_EQ(start(), 0);
    EXPECT_EQ(start(), ERR_RAID_PARTATKCOUNT_MAX);
    EXPECT_EQ(report(2'000'000'000), 0);
    EXPECT_EQ(received<C2G_RAID_BATTLEEND_NTF>().EndTime, morning + 24h);
    EXPECT_EQ(std::pair(look().RoomInfo.Hp, look().RoomInfo.RS), std::pair(0, std::uint8_t{1}));
    EXPECT_EQ(look().RoomUserList[0].DM, look().RoomInfo.MH);
    EXPECT_EQ(start(), ERR_RAID_ALREADYEND);
    EXPECT_NE(wakeBeast().UP, 0) << "a new beast must be able to appear once the last one is defeated";
}

TEST_F(ServerRaid, FriendsHuntTogetherAndCollectOnce) {
    addPlayer();
    EXPECT_EQ(collect().Result, ERR_RAID_NOTSTATE_REWARD);
    actAs(other, [&] {
        EXPECT_EQ(rooms().size(), 1u);
        EXPECT_EQ(start(), 0);
    });
    EXPECT_EQ(start(), 0);
    actAs(other, [&] { EXPECT_EQ(report(2'000'000'000), 0); });
    EXPECT_TRUE(find(session.outbox, &Message::id, PACKET::C2G_RAID_BATTLEEND_NTF))
        << "a player who is still fighting must be told that the beast is defeated";
    EXPECT_EQ(report(500), ERR_RAID_ALREADYEND);

    const auto& rewards = *tables().MemRaidRewardData.find(look().RoomInfo.BC);
    const auto before = mails();
    const auto own = collect();
    EXPECT_EQ(std::tuple(own.RewardCode_Damage, own.RewardCode_Search, own.RewardCode_Join),
              std::tuple(0, rewards.Reward_Find, rewards.Reward_Join));
    EXPECT_EQ(mails(), before + 2);
    EXPECT_EQ(collect().Result, ERR_RAIDREWARD_ALREADY);
    actAs(other, [&] { EXPECT_EQ(collect().RewardCode_Damage, rewards.Reward_Damage1); });
    const auto spoils = [&] {
        return std::ranges::count(user().data.MailBoxDataList, rewards.Reward_Find, &SMailBox::rewardcode);
    };
    const auto collected = spoils();
    setTime(morning + 25h);
    EXPECT_EQ(spoils(), collected) << "rewards that were collected must not be mailed as well";
    EXPECT_EQ(collect().Result, ERR_RAIDREWARD_NOTEXIST);
}

// The next beast can wake at once. If rewards could buy keys, these would never run out.
TEST_F(ServerRaid, RaidRewardsCantBuyKeys) {
    for (auto& row : tables().MemRaidRewardData)
        for (const auto reward :
             {row.Reward_Damage1, row.Reward_Damage2, row.Reward_Damage3, row.Reward_Join, row.Reward_Find}) {
            const auto goods = Gift::ofMail(reward).goods;
            EXPECT_TRUE(goods != Goods::keys && goods != Goods::crystals) << row.BossCode;
        }
}

TEST_F(ServerRaid, StrangersCantJoinAHunt) {
    addPlayer(false);
    actAs(other, [&] {
        EXPECT_EQ(rooms().size(), 0u);
        EXPECT_EQ(look().Result, ERR_NOT_OPEN_RAIDROOM);
        EXPECT_EQ(start(), ERR_RAID_NOT_MYFRIEND);
        EXPECT_EQ(collect().Result, ERR_RAIDREWARD_NOTJOIN);
    });
}

TEST_F(ServerRaid, BattlesThatBeganInTimeStillCount) {
    EXPECT_EQ(start(), 0);
    setTime(morning + 4h + 10min);
    EXPECT_EQ(rooms().size(), 0u);
    EXPECT_EQ(start(), ERR_RAIDTIMEOVER_START);
    EXPECT_EQ(report(10), 0);
    setTime(morning + 4h + 16min);
    EXPECT_EQ(start(), ERR_NOT_OPEN_RAIDROOM);
}

TEST_F(ServerRaid, UncollectedRewardsAreMailed) {
    const auto spoils = [&, reward = tables().MemRaidRewardData.find(rooms()[0].BC)->Reward_Find] {
        return std::ranges::count(user().data.MailBoxDataList, reward, &SMailBox::rewardcode);
    };
    EXPECT_EQ(start(), 0);
    EXPECT_EQ(report(2'000'000'000), 0);
    const auto before = spoils();
    setTime(morning + 23h);
    EXPECT_EQ(spoils(), before);
    setTime(morning + 25h);
    EXPECT_EQ(spoils(), before + 1);
    setTime(morning + 26h);
    EXPECT_EQ(spoils(), before + 1);
}

TEST_F(ServerRaid, BotsFindBeastsAndFightThem) {
    std::set<Key> found;
    bool hurt = false;
    for (int minute = 0; minute < 24 * 60; minute += 5) {
        setTime(morning + std::chrono::minutes(minute));
        for (auto& one : rooms()) {
            found.insert(one.UP);
            hurt |= one.Hp < one.MH;
        }
    }
    const auto friends = user().data.AcceptFriendList.size();
    EXPECT_THAT(found.size(), testing::AllOf(testing::Gt(friends / 2), testing::Le(2 * friends + 1)));
    EXPECT_TRUE(hurt);
}

TEST_F(ServerRaid, EachBotFindsOneBeastADay) {
    const Key own = room;
    const auto days = 3;
    std::map<Key, int> found;  // by finder
    for (auto now = morning; now.day() < morning.day() + std::chrono::days(days); now += 10min) {
        setTime(now);
        change([](User& user) { user.data.KeyDataList.at(0).key_count = 50; });
        for (auto& one : rooms())
            if (!one.RS && one.UP != own) {
                room = one.UP;
                EXPECT_EQ(start(), 0);
                EXPECT_EQ(report(one.MH), 0);
                ++found[one.UC.at(0)];
            }
    }
    EXPECT_EQ(found.size(), user().data.AcceptFriendList.size());
    for (auto& [finder, beasts] : found) EXPECT_EQ(beasts, days) << finder;
}

TEST_F(ServerRaid, BotsCatchUpOnAttacksAfterARestart) {
    EXPECT_EQ(start(), 0);
    EXPECT_EQ(report(rooms().at(0).MH / 2), 0);
    restart(morning + 20h);
    EachSecond::run(*world);
    reconnect();
    EXPECT_GT(collect().RewardCode_Damage, 0);
}

TEST_F(ServerRaid, FriendsOfTheFinderHelpToBeatABeast) {
    for (const Key own = room; room == own;) {
        setTime(world->now + 10min);
        for (auto& one : rooms()) room = one.UP;  // the hunt that ends last
    }
    const int share = look().RoomInfo.MH / 12;
    for (int attack = 1; attack <= 5; ++attack) {
        EXPECT_EQ(start(), 0);
        EXPECT_EQ(report(share), 0);
    }
    setTime(world->now + 4h);
    EXPECT_TRUE(look().RoomInfo.RS) << "the friends must have defeated the beast before its time was up";
}

TEST_F(ServerRaid, BotsFindBeastsForPlayersAtNightToo) {
    std::set<Key> found;
    for (int day = 1; day <= 30; ++day) {
        setTime(morning + day * 24h - 2h);
        for (auto& one : rooms()) found.insert(one.UP);
    }
    EXPECT_GT(found.size(), 5u);
}

TEST_F(ServerRaid, RemovedBeastsDontPreventALogin) {
    auto& beast = tables().GetMercenaryData(rooms().at(0).BC)->MemCode;
    ++beast;  // removes the row; the table stays sorted
    restart(morning + 1h);
    reconnect();
    EXPECT_TRUE(session.loaded);
    EXPECT_TRUE(rooms().empty());
}
