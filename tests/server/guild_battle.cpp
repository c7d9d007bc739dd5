#include "data/guild_battle.h"

#include <set>

#include "devserver/bots.h"
#include "devserver/guild.h"
#include "devserver/hooks.h"
#include "devserver/rules.h"
#include "tests/server/world.h"

namespace {
enum { take = 1, won = 3, lost = 4 };

// The player, Mira, belongs to a guild of bots. It is a Wednesday.
struct ServerGuildBattle : ServerWorld {
    ServerGuildBattle() {
        EachSecond::run(*world);  // creates the guilds of the bots
        play("member");
    }

    void setTime(DateTime now) {
        session.outbox.clear();
        world->setTime(now);
        EachSecond::run(*world);
    }
    std::vector<SGuildOccupyInfo> map() {
        return ask<C2G_GUILD_BATTLE_OCCUPY_INFO_ACK>(C2G_GUILD_BATTLE_OCCUPY_INFO_REQ{1}).GuildOccupyInfo;
    }
    SGuildBattleDefence look(int point) {
        return ask<C2G_GUILD_BATTLE_OCCUPY_DETAIL_INFO_ACK>(C2G_GUILD_BATTLE_OCCUPY_DETAIL_INFO_REQ{point})
            .GuildBattleDefence;
    }
    int start(int point) { return ask<C2G_GUILD_BATTLE_START_ACK>(C2G_GUILD_BATTLE_START_REQ{point}).Result; }
    int occupy(int point, int type, std::vector<std::int32_t> hp = {}) {
        return ask<C2G_GUILD_BATTLE_OCCUPY_ACK>(C2G_GUILD_BATTLE_OCCUPY_REQ{point, type, std::move(hp)}).Result;
    }
    void addSoldier(int level) {
        world->transact([&] {
            auto& soldiers = world->user(session.user).data.SoldierDataList;
            soldiers.push_back(soldiers.front());
            soldiers.back().soldier_pk = world->nextPk();
            soldiers.back().level = level;
        });
    }
    Key guildOfMira() const { return findGuildOf(*world, session.user)->pk; }

    Key rival() { return ask<C2G_GUILD_BATTLE_INFO_ACK>(C2G_GUILD_BATTLE_INFO_REQ{1}).GuildBattleInfo.at(1).guild_pk; }
    void fillGuild(Key guild) {
        world->transact([&] {
            auto& full = guilds.edit(*world, guild);
            for (auto& one : bots())
                if (full.members.size() < 15 && !findGuildOf(*world, one.pk))
                    addMember(*world, full, *world->findUser(one.pk));
        });
    }
    std::ptrdiff_t heldByOthers() {
        const auto own = guildOfMira();
        return std::ranges::count_if(map(), [=](auto& zone) { return zone.user_pk && zone.guild_pk != own; });
    }
    // Advances the time until the other guild holds a zone, and returns its number.
    int enemyZone() {
        for (;; setTime(world->now + 1min))
            for (auto& zone : map())
                if (zone.user_pk && zone.guild_pk != guildOfMira()) return zone.occupy_point;
    }
    int levelOfRival() {
        const auto& members = guilds.read(*world, rival()).members;
        int sum = 0;
        for (auto& member : members) sum += world->findUser(member.user)->own().level;
        return sum / static_cast<int>(members.size());
    }
    void disband(const std::function<bool(Key guild)>& which) {
        std::vector<Key> all;
        for (auto& [pk, guild] : guilds.all(*world))
            if (which(pk)) all.push_back(pk);
        world->transact([&] {
            for (const auto pk : all) guilds.erase(*world, pk);
        });
    }
    using minutes = std::chrono::minutes;
};
}

TEST_F(ServerGuildBattle, HeldZonesEarnFourPointsAMinute) {
    EXPECT_EQ(received<C2G_GUILD_BATTLE_TIME_NTF>().BattleEndTime, DateTime(2024, 5, 1, 22));
    const auto info = ask<C2G_GUILD_BATTLE_INFO_ACK>(C2G_GUILD_BATTLE_INFO_REQ{1});
    ASSERT_EQ(info.GuildBattleInfo.size(), 2u);
    EXPECT_EQ(info.GuildBattleInfo[0].guild_pk, guildOfMira());
    EXPECT_TRUE(find(info.GuildBattleJoinMember, &SGuildBattleJoinMember::user_pk, session.user));
    EXPECT_EQ(map().size(), 10u);

    EXPECT_EQ(look(6).user_pk, 0);
    addSoldier(98);
    EXPECT_EQ(occupy(6, take), 0);
    EXPECT_EQ(session.outbox.back().id, PACKET::C2G_GUILD_BATTLE_OCCUPY_NTF)
        << "the notice about the zone must follow the response";
    EXPECT_EQ(occupy(7, take), ERR_GUILD_BATTLE_OCCUPY_IN_SPACE);
    EXPECT_EQ(occupy(11, take), ERR_NULL_INFO_GUILD_BATTLE);
    const auto held = map()[5];
    EXPECT_EQ(held.user_pk, session.user);
    EXPECT_EQ(GuildBattle::pointsEarned(held, noon + minutes(9) + 59s), 36);
    addSoldier(99);
    const auto defence = look(6).Soldier;
    EXPECT_EQ(defence.size(), 5u);
    EXPECT_TRUE(find(defence, &SGuildBattleSoldier::Level, 98))
        << "without a formation, the strongest soldiers must defend the zone";
    EXPECT_FALSE(find(defence, &SGuildBattleSoldier::Level, 99))
        << "a soldier who joined after the zone was taken must not defend it";
}

TEST_F(ServerGuildBattle, FightsCountOnceAndWoundsStay) {
    const int point = enemyZone();
    EXPECT_EQ(start(point), ERR_GUILD_BATTLE_ENEMY_TEAM_OCCUPY)
        << "a fight must be refused before the player has looked at the zone";
    EXPECT_EQ(occupy(point, won), ERR_GUILD_BATTLE_ENEMY_TEAM_OCCUPY) << "a victory without a fight must be refused";
    const auto defence = look(point);
    ASSERT_EQ(defence.Soldier.size(), 5u);
    for (int times = 0; times < 2; ++times) {
        EXPECT_EQ(start(point), 0);
        EXPECT_EQ(received<C2G_GUILD_BATTLE_START_ACK>().fightcount, 1);
    }
    world->transact([&] { world->user(defence.user_pk).data.SoldierDataList.clear(); });  // the zone keeps its team
    EXPECT_EQ(occupy(point, lost, {50}), ERR_GUILD_BATTLE_LOSE_OCCUPY_NULL_HP);
    EXPECT_EQ(occupy(point, lost, {50, 0, 700, -3, 1}), 0);
    const auto left = look(point).Soldier;
    ASSERT_EQ(left.size(), 3u);
    EXPECT_THAT((std::array{left[0].Hp, left[1].Hp, left[2].Hp}), ElementsAre(50, 100, 1));
    EXPECT_EQ(occupy(point, lost, {0, 0, 0}), ERR_GUILD_BATTLE_ENEMY_TEAM_OCCUPY);
    EXPECT_EQ(start(point), 0);
    EXPECT_EQ(occupy(point, lost, {90, 90, 90}), 0);
    EXPECT_EQ(look(point).Soldier[0].Hp, 50) << "a fight must not heal the defenders";

    EXPECT_EQ(start(point), 0);
    EXPECT_GT(map()[point - 1].occupy_time, DateTime()) << "opening the map must end an unfinished fight";
    EXPECT_EQ(occupy(point, won), ERR_GUILD_BATTLE_ENEMY_TEAM_OCCUPY);
    look(point);
    EXPECT_EQ(start(point), 0);
    EXPECT_GT(received<C2G_GUILD_BATTLE_OCCUPY_NTF>().GuildOccupyInfo[point - 1].occupy_time, world->now);
    EXPECT_EQ(occupy(point, won), 0);
    const auto taken = map()[point - 1];
    EXPECT_EQ(std::pair(taken.guild_pk, taken.user_pk), std::pair(guildOfMira(), Key{0}));
    EXPECT_GT(GuildBattle::reservedSeconds(taken, world->now), 30);
    EXPECT_EQ(occupy(point, take), 0);
}

TEST_F(ServerGuildBattle, FightsCountEvenIfTheHolderLeavesTheGuild) {
    const int point = enemyZone();
    const auto holder = look(point).user_pk;
    EXPECT_EQ(start(point), 0);
    world->transact([&] {
        auto& members = guilds.edit(*world, findGuildOf(*world, holder)->pk).members;
        std::erase_if(members, [&](auto& member) { return member.user == holder; });
    });
    setTime(world->now + 2min);
    EXPECT_EQ(occupy(point, won), 0);
}

TEST_F(ServerGuildBattle, PlayersOfLargeGuildsFindSomebodyToFight) {
    const auto other = rival();
    fillGuild(guildOfMira());
    world->transact([&] {
        auto& members = guilds.edit(*world, other).members;
        members.erase(members.begin() + 1, members.end());
    });
    for (int minute = 1; minute <= 60; ++minute) {
        setTime(noon + minutes(minute));
        EXPECT_EQ(heldByOthers(), 1) << minute;
    }
}

TEST_F(ServerGuildBattle, NeitherOfTwoLargeGuildsIsAlwaysAhead) {
    for (const auto guild : {guildOfMira(), rival()}) fillGuild(guild);
    std::set<bool> ahead;
    for (int hour = 13; hour < 22; ++hour) {
        setTime(DateTime(2024, 5, 1, hour));
        ahead.insert(heldByOthers() > 5);
    }
    EXPECT_EQ(ahead.size(), 2u);
}

TEST_F(ServerGuildBattle, LargeAndSmallGuildsWinEquallyOften) {
    fillGuild(guildOfMira());
    const auto wins = [&] {
        return ask<C2G_GUILD_BATTLE_INFO_ACK>(C2G_GUILD_BATTLE_INFO_REQ{1}).GuildBattleInfo[0].win;
    };
    const int before = wins();
    constexpr int days = 12;
    for (int day = 0; day < days; ++day) {
        setTime(noon + 24h * day);
        const auto others = rival();
        world->transact([&] { guilds.edit(*world, others).members.resize(4); });
        setTime(noon + 24h * day + 10h);
    }
    EXPECT_NEAR(wins() - before, days / 2, 3);
}

TEST_F(ServerGuildBattle, GuildsWithoutBotsFindSomebodyToFight) {
    world->transact([&] {
        auto& own = guilds.edit(*world, guildOfMira());
        own.members = {{.user = session.user, .position = Common::eMaster}};
        for (auto* name : {"Nora", "Otto", "Pia", "Rolf", "Sina"})
            addMember(*world, own, world->newUser(world->newAccount(), name, playerPreset("returning")));
    });
    setTime(noon + 10min);
    EXPECT_EQ(heldByOthers(), 3);
}

TEST_F(ServerGuildBattle, BotsOccupyZonesThatTheirPlayersHaveWon) {
    const auto other = rival();
    world->transact([&] { guilds.edit(*world, other).members.resize(1); });  // so that the bots take only one zone
    const int point = enemyZone();
    look(point);
    EXPECT_EQ(start(point), 0);
    setTime(world->now + 30s);
    EXPECT_EQ(occupy(point, won), 0);
    setTime(world->now + 30s);
    EXPECT_EQ(map()[point - 1].user_pk, 0)
        << "a conquered zone must first be left free, so that the player can hold it";
    setTime(world->now + 1min);
    const auto held = map()[point - 1];
    EXPECT_TRUE(held.user_pk && held.guild_pk == guildOfMira());
}

TEST_F(ServerGuildBattle, GuildsMeetRivalsThatTheirPlayersCanBeat) {
    const int point = enemyZone();
    for (int fight = 0; fight < 5; ++fight) {
        const std::vector<std::int32_t> unhurt(look(point).Soldier.size(), 100);
        EXPECT_EQ(start(point), 0);
        EXPECT_EQ(occupy(point, lost, unhurt), 0);
    }
    int day = 0;
    for (const int level : {35, 55, 75}) {
        change([&](User& user) { user.own().level = level; });
        int sum = 0;
        for (int rivals = 0; rivals < 2; ++rivals) {  // each day has another rival
            setTime(noon + 24h * ++day);
            sum += levelOfRival();
        }
        constexpr int easier = 10;  // levels, after five defeats
        EXPECT_NEAR(sum / 2, level - easier, 6);
    }
}

TEST_F(ServerGuildBattle, AbsentPlayersDontMakeRivalsStronger) {
    constexpr int level = 25;
    change([](User& user) { user.own().level = level; });
    world->transact([&] {
        auto& gone = world->newUser(world->newAccount(), "Nora", playerPreset("returning", {"level=95"}));
        gone.own().last_access_time = noon - 24h * 7;
        addMember(*world, guilds.edit(*world, guildOfMira()), gone);
    });
    setTime(noon + 24h);
    EXPECT_NEAR(levelOfRival(), level, 10);
}

TEST_F(ServerGuildBattle, WinsBringStrongerRivalsAndDefeatsWeakerOnes) {
    constexpr int level = 48;
    change([](User& user) { user.own().level = level; });
    const auto fight = [&](bool wins) {
        for (int times = 0; times < 5; ++times) {
            const int point = enemyZone();
            look(point);
            EXPECT_EQ(start(point), 0);
            EXPECT_EQ(wins ? occupy(point, won) : 0, 0);
            map();  // gives up an open fight
        }
    };
    fight(true);
    setTime(noon + 24h);
    EXPECT_GT(levelOfRival(), level);
    fight(false);
    setTime(noon + 24h * 3);  // not the next day: it brings another rival in any case, perhaps a weaker one
    EXPECT_LT(levelOfRival(), level);
}

TEST_F(ServerGuildBattle, GuildsFoundedInTheEveningFindFreeZones) {
    setTime(noon + 8h);
    play("returning", {}, "Nina");
    ASSERT_EQ(ask<C2G_GUILD_BUILD_ACK>(C2G_GUILD_BUILD_REQ{"The Latecomers", "Is there any tea left?", 1}).Result, 0);
    setTime(world->now + 1s);
    EXPECT_EQ(heldByOthers(), 0);
    for (int second = 0; second < 180; ++second) setTime(world->now + 1s);
    EXPECT_EQ(ask<C2G_GUILD_BATTLE_INFO_ACK>(C2G_GUILD_BATTLE_INFO_REQ{1}).GuildBattleJoinMember.size(), 2u)
        << "the first visitor must have joined the new guild's battle";
}

TEST_F(ServerGuildBattle, PlayersHaveFiveFightsADay) {
    const int point = enemyZone();
    const auto fight = [&] {
        map();  // leaves the previous fight
        look(point);
        return start(point);
    };
    for (int i = 0; i < 5; ++i) EXPECT_EQ(fight(), 0);
    EXPECT_EQ(fight(), ERR_GUILD_BATTLECOUNT_ISZERO);
    setTime(noon + 24h);
    EXPECT_EQ(ask<C2G_GUILD_BATTLE_INFO_ACK>(C2G_GUILD_BATTLE_INFO_REQ{1}).fightcount, 0);
}

TEST_F(ServerGuildBattle, DefencesArePlacedInTheMorningAndKeptByZones) {
    const auto& soldiers = user().data.SoldierDataList;
    const C2G_GUILD_BATTLE_DEFENCE_SETTING_REQ two{.BoardType = 1,
                                                   .Soldier_PKList = {soldiers[1].soldier_pk, soldiers[3].soldier_pk},
                                                   .Soldier_PlaceList = {4, 2}};
    const auto place = [&](std::chrono::hours hour) {
        setTime(DateTime(2024, 5, 2) + hour);
        return ask<C2G_GUILD_BATTLE_DEFENCE_SETTING_ACK>(two).Result;
    };
    EXPECT_EQ(place(0h), ERR_GUILD_BATTLE_NOT_OCCUPY_TIME);
    EXPECT_EQ(place(11h), 0);
    EXPECT_EQ(occupy(1, take), ERR_GUILD_BATTLE_NOT_OCCUPY_TIME);
    EXPECT_EQ(place(12h), ERR_GUILD_BATTLE_STATE_BATTLE);
    EXPECT_EQ(occupy(1, take), 0);
    const auto defence = look(1);
    ASSERT_EQ(defence.Soldier.size(), 2u);
    EXPECT_EQ(std::pair(defence.board_type, defence.Soldier[0].Place), std::pair(std::int8_t{1}, std::int8_t{2}));
    world->transact([&] {
        std::erase_if(world->user(session.user).data.SoldierDataList,
                      [&](auto& one) { return std::ranges::count(two.Soldier_PKList, one.soldier_pk) > 0; });
    });
    EXPECT_EQ(look(1).Soldier.size(), 2u) << "a zone must keep the team that took it, even if its soldiers are gone";
    EXPECT_EQ(place(23h), ERR_GUILD_BATTLE_NOT_OCCUPY_TIME);
    setTime(DateTime(2024, 5, 3, 12));
    EXPECT_EQ(occupy(1, take), 0);
    EXPECT_EQ(look(1).Soldier.size(), 5u) << "if the placed soldiers are gone, others must defend the zone";
    world->transact([&] {
        for (auto& soldier : world->user(session.user).data.SoldierDataList) soldier.soldier_code = 9011;
    });
    setTime(DateTime(2024, 5, 4, 12));
    EXPECT_EQ(occupy(1, take), 0);
    EXPECT_EQ(look(1).Soldier.size(), 1u) << "a zone must have a defender even if its holder owns only straw soldiers";
}

TEST_F(ServerGuildBattle, FiveDefendersHoldOutMoreOftenThanOne) {
    const auto heldOut = [&] {  // in 20 days, how often the first attack was held off
        int times = 0;
        for (int day = 0; day < 20; ++day) {
            setTime(DateTime(world->now.day()) + 36h);
            EXPECT_EQ(occupy(1, take), 0);
            for (int hour = 13; hour < 22 && map()[0].user_pk == session.user; ++hour) {
                setTime(world->now + 1h);
                const auto zone = look(1);
                if (std::ranges::all_of(zone.Soldier, [](auto& one) { return one.Hp == 100; })) continue;
                times += zone.user_pk == session.user;
                break;
            }
        }
        return times;
    };
    const int five = heldOut();
    change([](User& me) { me.data.SoldierDataList.resize(1); });
    EXPECT_GT(five, 2 * heldOut());
}

TEST_F(ServerGuildBattle, RewardsAreMailedAfterEachDayAndWeek) {
    const auto gain = [&](std::int32_t kind) {
        return std::ranges::count_if(user().data.MailBoxDataList,
                                     [=](auto& mail) { return mail.rewardcode / 1000 == kind; });
    };
    const auto gallons = gain(8), crystals = gain(4);
    const auto both = [&] { return ask<C2G_GUILD_BATTLE_INFO_ACK>(C2G_GUILD_BATTLE_INFO_REQ{1}).GuildBattleInfo; };
    const auto before = both()[0];
    EXPECT_EQ(occupy(1, take), 0);
    setTime(noon + 10h);
    EXPECT_EQ(gain(8), gallons + 1);
    const auto info = both();
    EXPECT_GE(info[0].score, 4 * 540);
    EXPECT_EQ(info[0].battle_result + info[1].battle_result, info[0].battle_result == 3 ? 6 : 3);
    const int result = info[0].battle_result - 1;  // lost, won or drawn
    const std::array more{info[0].lose - before.lose, info[0].win - before.win, info[0].draw - before.draw};
    EXPECT_EQ(more[result], 1);
    EXPECT_EQ(Gift::ofMail(user().data.MailBoxDataList.back().rewardcode).amount,
              rule(std::array{2603, 2601, 2602}[result]));
    EXPECT_EQ(occupy(2, take), ERR_GUILD_BATTLE_NOT_OCCUPY_TIME);
    load();
    const auto zones = received<C2G_GUILD_BATTLE_OCCUPY_NTF>().GuildOccupyInfo;
    EXPECT_TRUE(std::ranges::any_of(zones, [](auto& zone) { return zone.user_pk != 0; }))
        << "after the battle, the zones must keep their last holders";

    const auto ranked = ask<C2G_GUILD_BATTLE_RANK_ACK>(C2G_GUILD_BATTLE_RANK_REQ{1}).GuildBattleRank;
    EXPECT_EQ(ranked.size(), 8u);
    EXPECT_TRUE(std::ranges::all_of(ranked, [](auto& guild) { return guild.totalscore > 0; }))
        << "guilds without a battle must get a random score";
    disband([&](Key guild) { return guild != info[0].guild_pk && guild != info[1].guild_pk; });
    EXPECT_LE(both()[0].rank, 2);
    setTime(DateTime(2024, 5, 6));
    EXPECT_EQ(gain(4), crystals + 1);
    EXPECT_EQ(both()[0].totalscore, 0);
}

TEST_F(ServerGuildBattle, RewardsForAllResultsAndRanksCanBeMailed) {
    for (int text = 2601; text <= 2607; ++text)
        EXPECT_TRUE(tables().GetMailRewardData((text <= 2603 ? 8000 : 4000) + rule(text))) << text;
}

TEST_F(ServerGuildBattle, TheNextDayBringsAnotherRival) {
    const auto rival = [&] { return ask<C2G_GUILD_BATTLE_INFO_ACK>(C2G_GUILD_BATTLE_INFO_REQ{1}).GuildBattleInfo[1]; };
    const auto first = rival().guild_pk;
    setTime(noon + 24h);
    EXPECT_NE(rival().guild_pk, first);
}

TEST_F(ServerGuildBattle, DisbandedRivalsAreReplaced) {
    const auto gallons = [&] {
        return std::ranges::count_if(user().data.MailBoxDataList,
                                     [](auto& mail) { return mail.rewardcode / 1000 == 8; });
    };
    const auto rival = [&] { return ask<C2G_GUILD_BATTLE_INFO_ACK>(C2G_GUILD_BATTLE_INFO_REQ{1}).GuildBattleInfo[1]; };
    const auto before = gallons();
    const auto gone = rival().guild_pk;
    disband([=](Key guild) { return guild == gone; });
    EXPECT_NE(rival().guild_pk, gone);
    setTime(noon + minutes(2));
    EXPECT_EQ(std::ranges::count(receivedIds(), PACKET::C2G_GUILD_BATTLE_OCCUPY_NTF), 1)
        << "only the new battle's zones must be sent";
    setTime(noon + 10h);
    EXPECT_EQ(gallons(), before + 1);
}

TEST_F(ServerGuildBattle, AfterTheBattleTheRandomResultIsShown) {
    setTime(noon + 11h);
    const auto info = ask<C2G_GUILD_BATTLE_INFO_ACK>(C2G_GUILD_BATTLE_INFO_REQ{1}).GuildBattleInfo;
    EXPECT_EQ(info[0].battle_result + info[1].battle_result, 3);
    EXPECT_EQ(info[0].battle_result == 2, info[0].score > info[1].score);
    EXPECT_EQ(std::ranges::count(receivedIds(), PACKET::C2G_GUILD_BATTLE_OCCUPY_NTF), 1)
        << "the zones must be sent with the result";
    const auto held = [zones = map()](Key guild) {
        return std::ranges::count(zones, guild, &SGuildOccupyInfo::guild_pk);
    };
    const int better = info[0].battle_result == 2 ? 0 : 1;
    EXPECT_GT(held(info[better].guild_pk), held(info[1 - better].guild_pk));
}
