// Checks with whole battles in automatic play that the game is fair.
#include <numeric>
#include <random>

#include "battle/opponent.h"
#include "data/formation_data.h"
#include "data/raid.h"
#include "devserver/bots.h"
#include "devserver/defence.h"
#include "devserver/goods.h"
#include "devserver/raid.h"
#include "devserver/story.h"
#include "features/arena/arena_data_manager.h"
#include "features/arena/frame_arena.h"
#include "features/guild_battle/guild_battle_manager.h"
#include "features/guild_battle/loading.h"
#include "features/raid/frame_raid.h"
#include "features/raid/loading.h"
#include "features/special/burning_crusade_manager.h"
#include "features/special/loading.h"
#include "player/item_inventory_data_mgr.h"
#include "player/soldier_data_manager.h"
#include "tests/game/battle.h"
#include "tests/game/career.h"
#include "tests/game/siege.h"
#include "tools/sanitizers.h"

namespace {
// Returns five heroes of the same rank and growth as JSON. Each has a weapon, armour and an accessory of the grade
// `itemGrade`, strengthened to +`itemEnchant`.
std::string heroes(int rank, int level, int enchant, int itemGrade, int itemEnchant,
                   const std::vector<int>& families = {1010, 1020, 1050, 1060, 1080}) {
    std::vector<std::string> all;
    for (int family : families)
        all.push_back(fmt::format(R"({{"code": {0}, "level": {1}, "enchant": {2}, "transcend": {3},)"
                                  R"("wears": [[1000{4}, {5}], [2000{4}, {5}], [3000{4}, {5}]]}})",
                                  family + rank, level, enchant, std::max(0, (level - 30) / 2), itemGrade,
                                  itemEnchant));
    return fmt::format("[{}]", fmt::join(all, ","));
}

std::vector<int> randomFamilies(std::mt19937& random) {
    std::vector<int> families{1010, 1020, 1030, 1040, 1050, 1060, 1070, 1080};
    std::ranges::shuffle(families, random);
    families.resize(5);
    return families;
}

Server::User playerWith(const std::string& soldiers) {
    return createPlayer({"level=40", "quests=[]", "soldiers=" + soldiers});
}

// Returns a player with five random heroes. How far they have grown depends only on the seed.
Server::User randomPlayer(unsigned seed, std::mt19937& random) {
    constexpr int growth[][5] = {
        {4, 12, 8, 2, 0}, {5, 20, 12, 3, 3}, {5, 28, 24, 4, 5}, {6, 30, 30, 5, 10}, {6, 40, 40, 6, 12}};
    const auto& [rank, level, enchant, itemGrade, itemEnchant] = growth[seed % 5];
    return playerWith(heroes(rank, level, enchant, itemGrade, itemEnchant, randomFamilies(random)));
}

class Balance : public Battle {
protected:
    Balance() { CFormationData::GetInst().SetFormation(); }

    struct Result {
        int wins = 0;
        float seconds = 0;  // average length of a won battle
    };

    // Returns a formation of the player's first five soldiers, with the highest defence in front.
    static Formation teamOf(const Server::User& user) {
        auto team = user.data.SoldierDataList;
        team.resize(std::min<std::size_t>(5, team.size()));
        std::ranges::stable_sort(team, std::greater(),
                                 [](auto& one) { return tables().GetMercenaryData(one.soldier_code)->MemDefence; });
        Formation formation{};
        constexpr int places[] = {1, 3, 5, 6, 8};
        for (std::size_t i = 0; i < team.size(); ++i) formation[places[i]] = team[i].soldier_pk;
        return formation;
    }

    // The friend who helps in story stages; empty: none. playAs() resets it.
    std::optional<CFriendData> helper;

    // Lets the strongest leader of the players with the nearest levels help, as most players do against a boss.
    void bringFriend(const Career& career) {
        const auto attackOf = [](const Server::User* one) {
            const auto& own = one->own();
            return CSoldierDataManager::GetSoldierAttack(Server::soldierKind(own.leadersoldier_code),
                                                         own.leadersoldier_enchant, own.leadersoldier_level, false);
        };
        const auto* strongest = std::ranges::max(career.rivals(6), {}, attackOf);
        const auto& own = strongest->own();
        helper.emplace();
        helper->FriendUserPK = strongest->pk();
        helper->LeaderCode = own.leadersoldier_code;
        helper->LeaderLevel = own.leadersoldier_enchant;
        helper->LeaderLevel2 = own.leadersoldier_level;
        auto team = roster().GetFormation(Common::eFormationSlot::Dungeon);
        team[7] = Define::FRIEND;
        roster().SetFormation(Common::eFormationSlot::Dungeon, team);
    }

    void startWithHelper(std::uint32_t stage, int seed) {
        leaveBattle();  // this sends the last helper away
        dungeonRun().SelectFriend = helper;
        startStage(stage, true, seed);
    }

    void playAs(const Server::User& user) {
        helper.reset();
        leaveBattle();
        roster().DestroyInst();
        ownItems().DestroyInst();
        logIn(user);
        using enum Common::eFormationSlot;
        for (auto slot : {Dungeon, ArenaAtt, TownAtt, RaidDun, GuildBattleAtt})
            roster().SetFormation(slot, teamOf(user));
    }

    // Returns another player's defence, on the same formation board as the player's own.
    static CArenaMatchData defenceOf(const Server::User& rival) {
        constexpr Server::Key others = 5000;  // added to the keys, since both players have soldiers with the same ones
        Server::Team team;
        const auto formation = teamOf(rival);
        for (std::int8_t place = 0; place < 9; ++place)
            if (formation[place]) team.push_back({.PK = formation[place], .Place = place});
        auto defence = Server::defenceOf(rival, team);
        for (auto& one : defence.soldiers) one.PK += others;
        for (auto& one : defence.items) one.SPK += others;
        const auto board = static_cast<int>(roster().GetFormationTap(Common::eFormationSlot::ArenaAtt));
        return {.FormationTap = board,
                .FormationLevel = roster().MemSoldierFormationLevel[board],
                .DuelUserSoldier = MatchSoldierSetting(defence.soldiers, defence.items)};
    }

    // Sets the defence of a guild's zone. It has no enchant levels, because no message contains them.
    static void setZoneDefence(const CArenaMatchData& defence) {
        auto team = defence.DuelUserSoldier;
        for (auto& one : team) one.Level = 0;
        guildBattle().MemDefenceInfo = {1, "", defence.FormationTap, defence.FormationLevel, team};
    }

    // Plays the running battle to its end. Returns whether the player has won.
    bool fightToEnd() {
        EXPECT_TRUE(runUntilDecided());
        return battleFrame().outcome == IFrameBattle::Outcome::won;
    }

    // Fights battles between players whose heroes have grown alike. About half of them must be won, and most must take
    // between `minSeconds` and `maxSeconds`. BATTLES=1-400 ./test -V -R Balance.Equal fights these seeds and prints
    // the results.
    template <class Loading>
    void fightEqualTeams(unsigned count,
                         const std::function<void(const CArenaMatchData&, std::mt19937&, int growth)>& setOpponent,
                         float minSeconds = 50, float maxSeconds = 170) {
        unsigned first = 1, last = count;
        const char* seedRange = std::getenv("BATTLES");
        if (seedRange) std::sscanf(seedRange, "%u-%u", &first, &last);
        int wins = 0;
        std::array<int, 5> winsOf{};  // wins by growth
        std::vector<float> seconds;
        for (auto seed = first; seed <= last; ++seed) {
            std::mt19937 random(seed);
            const auto rival = randomPlayer(seed, random);
            playAs(randomPlayer(seed, random));
            setOpponent(defenceOf(rival), random, seed % 5);
            startBattle<Loading>(true, seed);
            const bool won = fightToEnd();
            wins += won;
            winsOf[seed % 5] += won;
            seconds.push_back(battle().MemSecond);
        }
        std::ranges::sort(seconds);
        const auto quantile = [&](double share) {
            return seconds[static_cast<std::size_t>(share * (seconds.size() - 1))];
        };
        if (seedRange)
            fmt::print("{} of {} won ({}); seconds: {:.0f} {:.0f} {:.0f} {:.0f} {:.0f}\n", wins, seconds.size(),
                       fmt::join(winsOf, " "), quantile(0), quantile(0.1), quantile(0.5), quantile(0.9), quantile(1));
        EXPECT_NEAR(wins, seconds.size() / 2., seconds.size() / 5.);
        EXPECT_GE(quantile(0.1), minSeconds);
        EXPECT_LE(quantile(0.9), maxSeconds);
    }

    // Fights a stage several times, with consecutive seeds from `first` on.
    Result fightStage(std::uint32_t stage, int tries, int first = 1) {
        Result result;
        for (int seed = first; seed < first + tries; ++seed) {
            startWithHelper(stage, seed);
            int frames = 0;
            within(900, [&] {
                ++frames;
                return battleFrame().IsEndGame();
            });
            if (battleFrame().outcome == IFrameBattle::Outcome::won) {
                ++result.wins;
                result.seconds += frames / 30.f;
            }
        }
        result.seconds /= std::max(1, result.wins);
        return result;
    }

    // Returns the average share of a raid boss's hit points that one attack takes, from 0 to 1.
    float damageShare(int boss, int tries) {
        const int hp = static_cast<int>(tables().GetMercenaryData(boss)->MemHp);
        int done = 0;
        for (int seed = 1; seed <= tries; ++seed) {
            raids().setRooms({{.BC = boss, .Hp = hp, .MH = hp, .ET = now() + std::chrono::hours(4), .UP = 1}});
            raids().RoomPK = 1;
            startBattle<CFrameLoad_Raid>(true, seed);
            EXPECT_TRUE(within(1200, [] { return battleFrame().IsEndGame(); }));
            done += dynamic_cast<CFrameRaid&>(battleFrame()).damage();
            // A soldier whom the beast can't fell would hold out until the time limit of ten minutes.
            EXPECT_LT(battle().MemSecond, 590) << "only the time limit ended the battle against " << boss;
        }
        return static_cast<float>(done) / static_cast<float>(hp * tries);
    }

    // Fights a battle of the crusade, which both sides begin with their earlier wounds. Returns the report for the
    // server.
    C2G_BURNINGCRUSADE_REWARD_REQ fightCrusade(const C2G_BURNINGCRUSADE_MATCH_ACK& match) {
        roster().SetFormation(Common::eFormationSlot::HellDun, roster().GetFormation(Common::eFormationSlot::Dungeon));
        crusade().SetMatchData(match);
        startBattle<CFrameLoad_BurningCrusade>();
        EXPECT_TRUE(within(900, [] { return battleFrame().IsEndGame(); }));
        C2G_BURNINGCRUSADE_REWARD_REQ report{.BattleReward = battleFrame().outcome != IFrameBattle::Outcome::won};
        for (auto* one : battle().MemCharData)
            (one->team() == Common::Ally ? report.MyData : report.AtkData)
                .push_back({one->MemPkID, std::max(0, static_cast<int>(one->health() * 100))});
        return report;
    }

    // Returns how many stages of the crusade a player wins in a week, if everybody is healed at most once a day.
    int stagesWon(const std::string& player, const std::vector<std::string>& changes) {
        const DateTime monday(2024, 5, 6, 12);
        Server::World world(monday, 1);
        Server::Session session;
        world.setTime(monday);
        world.sessions = {&session};
        world.newPlayerPreset = Server::playerPreset(player, changes);
        const auto ask = [&]<class Ack>(const auto& request, Ack ack) {
            session.outbox.clear();
            Server::handle(world, session, Server::Message::of(request));
            if (const auto* answer = Server::find(session.outbox, &Server::Message::id, packetOf<Ack>))
                ack = decode<Ack>(answer->body);
            return ack;
        };
        ask(C2G_ACCOUNT_LOGIN_REQ{.ModelName = "test"}, C2G_ACCOUNT_LOGIN_ACK{});
        ask(C2G_USER_CREATE_REQ{"Mira"}, C2G_USER_CREATE_ACK{});
        int won = 0;
        for (int day = 0; day < 7; ++day) {
            world.setTime(monday + std::chrono::days(day));
            for (bool healed = false;;) {
                const auto match = ask(C2G_BURNINGCRUSADE_MATCH_REQ{1}, C2G_BURNINGCRUSADE_MATCH_ACK{});
                if (match.Result) break;
                auto user = *world.findUser(session.user);
                user.data = Server::dataOf(world, user);
                // The player fights only with soldiers that have at least 20% of their hit points, and only with four
                // or more.
                std::erase_if(user.data.SoldierDataList, [&](auto& one) {
                    return Server::find(match.MyData, &SBurningCrusadeChar::soldier_pk, one.soldier_pk)->remainhp < 20;
                });
                if (user.data.SoldierDataList.size() >= 4) {
                    playAs(user);
                    ask(C2G_BURNINGCRUSADE_ENTER_REQ{1}, C2G_BURNINGCRUSADE_ENTER_ACK{});
                    const auto report = fightCrusade(match);
                    EXPECT_EQ(ask(report, C2G_BURNINGCRUSADE_REWARD_ACK{}).Result, 0);
                    won += !report.BattleReward;
                    ask(C2G_BURNINGCRUSADE_BOXOPEN_REQ{1}, C2G_BURNINGCRUSADE_BOXOPEN_ACK{});
                } else if (!std::exchange(healed, true)) {
                    ask(C2G_BURNINGCRUSADE_RECOVERY_REQ{1}, C2G_BURNINGCRUSADE_RECOVERY_ACK{});
                } else {
                    break;
                }
            }
        }
        return won;
    }
};

Server::User playerOf(const Career& career) {
    auto user = createPlayer({"quests=[]"});
    user.data.SoldierDataList = career.team();
    user.data.ItemDataList = career.user().data.ItemDataList;
    user.own().boardlevel_atk = career.user().own().boardlevel_atk;
    return user;
}
}

TEST_F(Balance, StartersWinTheFirstChapterButNotTheSecond) {
    constexpr int secondChapter = 1102001, boss = 1102010;
    auto user = createPlayer({"quests=[]"}, "past-tutorial");
    Server::World world(now(), 1);
    user.data.SoldierDataList.push_back({1000, 1083, 1});  // the first summon is free, and gives at least three stars
    for (int stage = Server::Story::first; stage != boss; stage = Server::Story::nextStage(stage)) {
        playAs(user);
        if (stage < secondChapter) {
            EXPECT_EQ(fightStage(stage, 1).wins, 1) << "a starter must win stage " << stage;
        }
        const int exp = tables().GetDungeonMonsterDB(stage).front()->MemEXP;
        Server::gainExp(world, user, exp);
        for (auto& one : user.data.SoldierDataList) Server::gainExp(user, one, exp);
    }
    playAs(user);
    EXPECT_LE(fightStage(boss, 8).wins, 3);

    // The rewards on the way are enough to win the second chapter, without spending crystals.
    Career career(now(), 1);
    for (int stage = Server::Story::first; stage != boss; stage = Server::Story::nextStage(stage)) {
        career.enter(stage);
        if (stage >= secondChapter) {
            playAs(playerOf(career));
            EXPECT_GE(fightStage(stage, 3).wins, 2) << "stage " << stage << " is too hard for " << career.summary();
        }
        career.finish(stage, true);
    }
    EXPECT_GE(career.user().own().cash, user.own().cash);
    playAs(playerOf(career));
    bringFriend(career);
    EXPECT_GE(fightStage(boss, 8).wins, 5) << career.summary();
}

// These bosses announce their great blow a turn ahead. In automatic play, it fells a whole column, which costs the
// third star. It fells nobody if the player makes Gard draw it, who stands alone in the front column.
TEST_F(Balance, PlayersWhoHeedTheSignOfABossKeepTheThirdStar) {
    constexpr int tries = 5;
    Career career(now(), 1);
    int stage = Server::Story::first;
    for (const int bossStage : {1204010, 1206010, 1306010}) {
        for (; stage != bossStage; stage = Server::Story::nextStage(stage)) {
            career.enter(stage);
            career.finish(stage, true);
        }
        playAs(playerOf(career));
        bringFriend(career);
        std::array<int, 2> stars{};  // battles with three stars: without and with an answer to the sign
        for (const bool heeds : {false, true}) {
            for (int seed = 1; seed <= tries; ++seed) {
                startWithHelper(stage, seed);
                auto& gard =
                    **std::ranges::find(battle().MemCharData, "yubin", [](auto* one) { return one->record->MemEName; });
                std::set<int> turns;  // those in which the boss acts
                bool announced = false;
                EXPECT_TRUE(within(900, [&] {
                    for (auto* one : battle().MemCharData)
                        if (one->MemBoss && CBattleChr::of(*one).acting() &&
                            one->MemBattleInfo.AttackPage != Common::eAttackPage::Count) {
                            turns.insert(battle().MemNowTurn);
                            announced = one->skillSlot == 0;
                        }
                    constexpr int standFast = 2;
                    if (heeds && announced && gard.MemCoolDownTime[standFast - 1].MemSkill <= 0)
                        gard.MemReserveSkill = standFast;
                    return battleFrame().IsEndGame();
                }));
                if (heeds) {
                    EXPECT_EQ(battleFrame().outcome, IFrameBattle::Outcome::won) << "stage " << stage;
                }
                EXPECT_THAT(turns.size(), testing::AllOf(testing::Ge(2), testing::Le(8))) << "stage " << stage;
                stars[heeds] += std::ranges::all_of(
                    battle().MemCharData, [](auto* one) { return one->team() == Common::Enemy || one->alive(); });
            }
        }
        EXPECT_LE(stars[false], tries / 2) << "stage " << stage;
        EXPECT_GE(stars[true], tries - 1) << "stage " << stage;
    }
}

TEST_F(Balance, LastStageOfEachDifficultyNeedsGrownHeroes) {
    const struct {
        std::string team;
        std::vector<std::uint32_t> wins, loses;  // stages (data/stage_id.h)
    } cases[] = {{heroes(4, 12, 8, 2, 0), {1105010}, {1206010}},
                 {heroes(5, 20, 12, 3, 3), {1106010, 1206010}, {2304010}},
                 {heroes(5, 28, 24, 4, 5), {1306010, 1406010, 2104010}, {}},
                 {heroes(6, 30, 30, 5, 10), {2204010, 2304010}, {}}};
    for (auto& [team, wins, loses] : cases) {
        playAs(playerWith(team));
        for (const auto stage : wins) {
            const auto result = fightStage(stage, 3);
            EXPECT_GE(result.wins, 2) << "stage " << stage << " is too hard";
            EXPECT_THAT(result.seconds, testing::AllOf(testing::Ge(60), testing::Le(180)))
                << "wrong duration of stage " << stage;
        }
        for (const auto stage : loses) EXPECT_LE(fightStage(stage, 3).wins, 1) << "stage " << stage << " is too easy";
    }
}

TEST_F(Balance, EqualTeamsWinHalfTheirArenaBattles) {
    fightEqualTeams<CFrameLoad_Arena>(80, [](auto& defence, auto&, int) { arena().GetMatchList() = defence; });
}

TEST_F(Balance, TeamsWithoutSkillsLoseInTheArena) {
    int wins = 0;
    for (unsigned seed = 1; seed <= 60; ++seed) {
        std::mt19937 random(seed);
        const auto player = randomPlayer(seed, random);
        playAs(player);
        arena().GetMatchList() = defenceOf(player);
        startBattle<CFrameLoad_Arena>(true, seed);
        for (auto* one : battle().MemCharData)
            if (one->team() == Common::Enemy && one->record->MemType != eMercenaryType::Supporter) one->skills = {};
        wins += fightToEnd();
    }
    EXPECT_GE(wins, 36);
}

// The time limit of three minutes also runs while a player thinks, so automatic battles must be much shorter.
TEST_F(Balance, EqualTeamsWinHalfTheirGuildBattles) {
    fightEqualTeams<CFrameLoad_GuildBattle>(
        80, [](auto& defence, auto&, int) { setZoneDefence(defence); }, 30, 100);
}

// Without the weather of the zones, the attackers would win nine of ten battles. Most of them are shooters, because one
// weather prevents melee attacks.
TEST_F(Balance, GuildZonesCanBeWonInAnyWeather) {
    const auto shooters = playerWith(heroes(5, 26, 20, 3, 4, {1010, 1020, 1050, 1060, 1160}));
    const auto defenders = playerWith(heroes(5, 20, 12, 3, 3));
    for (const int zone : {2, 3, 4, 5, 7, 8, 9}) {  // those with weather
        int wins = 0;
        for (unsigned seed = 1; seed <= 20; ++seed) {
            playAs(shooters);
            setZoneDefence(defenceOf(defenders));
            guildBattle().MemMapIdx = zone - 1;
            startBattle<CFrameLoad_GuildBattle>(true, seed);
            wins += fightToEnd();
        }
        EXPECT_GE(wins, 12) << "the attackers must win 12 of 20 battles for zone " << zone;
    }
}

TEST_F(Balance, EqualTeamsWinHalfTheirSieges) {
    for (const bool defends : {false, true})
        fightEqualTeams<CFrameLoad_Warfare>(60, [=](auto& defence, auto& random, int growth) {
            const auto randomEngines = [&] {
                std::array numbers{1, 1, 2, 2, 3, 3, 4, 5, 5, 6};
                std::ranges::shuffle(numbers, random);
                return SiegeRules::Slots{numbers[0], numbers[1], numbers[2], numbers[3]};
            };
            const auto own = randomEngines();
            SiegeArms{.defends = defends,
                      .own = own,
                      .theirs = randomEngines(),
                      .rank = std::min(1 + growth, 4),
                      .enchant = 5}
                .apply();
            sieges().GetDefensePlayerData().DuelUserData = defence;
        });
}

TEST_F(Balance, NoFormationIsClearlyBetterThanOthers) {
    using enum Common::eFormationTab;
    for (const auto formation : {Defence, Average}) {  // each against the attack formation
        int wins = 0;
        for (unsigned seed = 1; seed <= 40; ++seed) {
            std::mt19937 random(seed);
            const auto team = playerWith(heroes(5, 20, 12, 3, 3, randomFamilies(random)));
            playAs(team);
            roster().MemSoldierFormationLevel = {40, 40, 40};
            arena().GetMatchList() = defenceOf(team);
            roster().SetFormationTap(Common::eFormationSlot::ArenaAtt, formation);
            startBattle<CFrameLoad_Arena>(true, seed);
            wins += fightToEnd();
        }
        EXPECT_NEAR(wins, 20, 8) << "no formation must be far better or worse than the others: formation "
                                 << static_cast<int>(formation);
    }
}

TEST_F(Balance, SiegeEnginesHelpButDontDecideASiege) {
    const auto winsAgainst = [&](const std::string& unarmed) {
        int wins = 0;
        for (unsigned seed = 1; seed <= 20; ++seed) {
            const auto rival = playerWith(unarmed);
            playAs(playerWith(heroes(5, 20, 12, 3, 3)));
            SiegeArms{.defends = seed % 2 == 1, .own = {1, 2, 3, 5}, .rank = 2, .enchant = 5}.apply();
            sieges().GetDefensePlayerData().DuelUserData = defenceOf(rival);
            startBattle<CFrameLoad_Warfare>(true, seed);
            wins += fightToEnd();
        }
        return wins;
    };
    EXPECT_GE(winsAgainst(heroes(5, 20, 12, 3, 3)), 14);
    EXPECT_LE(winsAgainst(heroes(5, 28, 24, 4, 5)), 6);
}

// Some monsters lose health each turn through a passive skill. The loss grows faster with their level than their
// health.
TEST_F(Balance, MonstersThatWearOutLastForTwoTurns) {
    constexpr int wearingOut = 77;
    std::set<std::uint32_t> stages;
    for (auto& row : tables().MemServerDungeonData) {
        const auto* passive = tables().GetPasSkillData(tables().GetMercenaryData(row.MemMonsterCode)->MemPassiveSkill);
        if (row.MemWave == 1 && passive && (passive->BuffCode == wearingOut || passive->BuffCode2 == wearingOut))
            stages.insert(row.MemMapId);
    }
    EXPECT_FALSE(stages.empty());
    playAs(createPlayer());
    for (const auto stage : stages) {
        startStage(stage, false);
        std::set<const Fighter*> worn;
        EXPECT_TRUE(within(100, [&] {
            for (auto* one : battle().MemCharData)
                if (one->buff(wearingOut)) worn.insert(one);
            if (battle().MemNowTurn == 2 && battle().MemNowAtk) return true;
            battle().pass();
            return false;
        }));
        for (const auto* one : worn) EXPECT_TRUE(one->alive()) << one->record->MemCode << " in stage " << stage;
    }
}

// Simulates the whole story for three players. Only the last stage of each chapter is really fought, then the hell
// stage that it opens, and one attack on the raid boss that it wakes. Random rewards can make one player twice as
// strong as another, so the three are judged together. CAREER=3 ./test -V -R Balance.AnHour fights all stages for a
// single player and prints the progress; the number is the seed.
TEST_F(Balance, AnHourADayCompletesTheStoryInWeeks) {
    const char* careerSeed = std::getenv("CAREER");
    const auto players = careerSeed ? std::vector{std::atoi(careerSeed)} : std::vector{1, 2, 3};
    std::map<int, std::vector<float>> attacks;  // number of attacks that it takes to defeat a raid boss, by its level
    std::map<int, int> hellWins;  // wins in the hell stages of each chapter; each player fights 12 battles there
    for (const int player : players) {
        Career career(now(), player);
        // Sanitizers make battles slow. With them, only the stages of the first chapters count.
        const auto isLastOfChapter = [](std::int32_t stage) {
            return stage % 1000 == 10 && (!sanitized || stage / 1000 % 10 == 1);
        };
        const auto fight = [&](std::int32_t stage, int losses) {
            if (!careerSeed && !isLastOfChapter(stage)) return Result{1, 90};
            playAs(playerOf(career));
            bringFriend(career);
            return fightStage(stage, 1, 1 + losses);
        };
        for (std::int32_t stage = Server::Story::first; stage;) {
            int losses = 0;
            Result result;
            for (;; ++losses, career.practise(8)) {
                ASSERT_LE(career.day, 60)
                    << "stage " << stage << " must be won within 60 days, but is too hard for " << career.summary();
                career.enter(stage);
                result = fight(stage, losses);
                career.finish(stage, result.wins);
                if (result.wins) break;
            }
            if (careerSeed)
                fmt::print(stderr, "{} lost {} seconds {:.0f} {}\n", stage, losses, result.seconds, career.summary());
            if (isLastOfChapter(stage)) {
                EXPECT_THAT(result.seconds, testing::AllOf(testing::Ge(45), testing::Le(240)))
                    << "wrong duration of stage " << stage;
                const int level = Server::Raids::beastLevel(stage);
                playAs(playerOf(career));
                if (tables().GetDungeonBaseData(stage + 1))
                    hellWins[stage / 1000 % 10] += fightStage(stage + 1, 4).wins;
                attacks[level].push_back(1 / damageShare(Raid::codeOf(stage / 1000 % 3 + 1, level), 1));
            }
            constexpr int endOfWorld1 = 1406010;
            stage = stage == endOfWorld1 ? Server::Story::firstOfWorld2 : Server::Story::nextStage(stage);
        }
        EXPECT_GE(career.day, 10);
    }
    int allHellWins = 0;
    for (auto& [chapter, wins] : hellWins) {
        allHellWins += wins;
        if (careerSeed) {
            fmt::print(stderr, "the hell stages of chapter {} are won {} times of 12\n", chapter, wins);
        } else {
            // Other seeds give 18 to 35 wins in the 36 battles of the three players.
            EXPECT_GE(wins, 5) << "the hell stages of chapter " << chapter << " are too hard";
        }
    }
    if (!careerSeed) {
        EXPECT_LE(allHellWins, 100) << "the hell stages are too easy";
    }
    for (auto& [level, each] : attacks) {
        const float average = std::accumulate(each.begin(), each.end(), 0.f) / static_cast<float>(each.size());
        if (careerSeed) {
            fmt::print(stderr, "it takes {:.1f} attacks to defeat a raid boss of level {}\n", average, level);
        } else {
            EXPECT_THAT(average, testing::AllOf(testing::Ge(2), testing::Le(16)))
                << "wrong number of attacks to defeat a raid boss of level " << level;
        }
    }
}

TEST_F(Balance, NewModesAreWinnableAgainstPlayersOfTheSameLevel) {
    Career career(now(), 1);
    auto stage = Server::Story::first;
    const auto wins = [&](Common::eContent mode, const std::function<void(const CArenaMatchData&)>& begin) {
        for (; career.user().own().level < tables().UnlockLevel(mode); stage = Server::Story::nextStage(stage)) {
            career.enter(stage);
            career.finish(stage, true);
        }
        int won = 0;
        for (const auto* rival : career.rivals(5)) {
            playAs(playerOf(career));
            begin(defenceOf(*rival));
            won += fightToEnd();
        }
        return won;
    };
    EXPECT_GE(wins(Common::eContent::Arena,
                   [&](auto& defence) {
                       arena().GetMatchList() = defence;
                       startBattle<CFrameLoad_Arena>();
                   }),
              3);
    EXPECT_GE(wins(Common::eContent::Siege,
                   [&](auto& defence) {
                       SiegeArms{.own = {1}, .theirs = {1}}.apply();
                       sieges().GetDefensePlayerData().DuelUserData = defence;
                       startBattle<CFrameLoad_Warfare>();
                   }),
              3);
    EXPECT_GE(wins(Common::eContent::Guild,
                   [&](auto& defence) {
                       setZoneDefence(defence);
                       startBattle<CFrameLoad_GuildBattle>();
                   }),
              3);
}

TEST_F(Balance, SixStarHeroesNeedTranscendenceToBeatTheBest) {
    Server::World world(now(), 1);
    const auto wins = [&](const std::string& team) {
        int won = 0;
        for (auto& one : std::span(Server::bots()).last(10)) {
            playAs(playerWith(team));
            arena().GetMatchList() = defenceOf(*world.findUser(one.pk));
            startBattle<CFrameLoad_Arena>();
            won += fightToEnd();
        }
        return won;
    };
    EXPECT_LE(wins(heroes(6, 30, 30, 5, 10)), 4);
    EXPECT_GE(wins(heroes(6, 40, 40, 6, 12)), 7) << "a team that has transcended must be able to win";
}

TEST_F(Balance, TowerFloorsMatchTheClimbersGrowth) {
    const struct {
        Server::User user;
        int wonFloor, lostFloor;  // lostFloor 0: there is none
    } cases[] = {{createPlayer({"quests=[]"}, "past-tutorial"), 5, 8},
                 {createPlayer({"quests=[]"}), 16, 20},
                 {playerWith(heroes(5, 20, 12, 3, 3)), 20, 27},
                 {playerWith(heroes(5, 28, 24, 4, 5)), 22, 27},
                 {createPlayer({"level=60", "quests=[]", "soldiers=" + heroes(6, 40, 40, 6, 12)}), 30, 0}};
    for (auto& [user, wonFloor, lostFloor] : cases) {
        playAs(user);
        EXPECT_EQ(fightStage(7000000 + wonFloor, 1).wins, 1) << "floor " << wonFloor << " is too hard";
        if (lostFloor) {
            EXPECT_EQ(fightStage(7000000 + lostFloor, 1).wins, 0) << "floor " << lostFloor << " is too easy";
        }
    }
}

TEST_F(Balance, WeeklyDungeonLevelsFitEarlyMiddleAndLateGame) {
    const Server::User users[] = {createPlayer({"quests=[]"}, "past-tutorial"), createPlayer({"quests=[]"}),
                                  playerWith(heroes(5, 20, 12, 3, 3))};
    for (int level = 1; level <= 3; ++level) {
        playAs(users[level - 1]);
        for (int dungeon = 4000100; dungeon <= 4000800; dungeon += 100) {
            EXPECT_EQ(fightStage(dungeon + level, 1).wins, 1) << "stage " << dungeon + level << " is too hard";
            if (level < 3) {
                EXPECT_EQ(fightStage(dungeon + level + 1, 1).wins, 0)
                    << "stage " << dungeon + level + 1 << " is too easy";
            }
        }
    }
}

// The rule of a weekly dungeon can make a team that loses in another one the better choice.
TEST_F(Balance, EachWeeklyDungeonFavoursTheTeamThatFitsItsRule) {
    const std::vector<int> shooters{1010, 1020, 1160, 1040, 1060}, brawlers{1030, 1050, 1070, 1080, 1150};
    const std::vector<int> attackers{1010, 1020, 1030, 1160, 1060}, healers{1050, 1150, 1040, 1060, 1010};
    const struct {
        std::uint32_t stage;
        const std::vector<int>&winners, &losers;
    } cases[] = {{4000203, brawlers, shooters},   // arrows get lost in the hay
                 {4000603, shooters, brawlers},   // blows bounce off a wall
                 {4000703, attackers, healers},   // what isn't felled quickly grows back
                 {4000803, healers, attackers}};  // cats rise again
    for (auto& [stage, winners, losers] : cases) {
        const auto wins = [&](auto& families) {
            playAs(playerWith(heroes(5, 20, 12, 3, 3, families)));
            return fightStage(stage, 4).wins;
        };
        EXPECT_GE(wins(winners), 3) << "stage " << stage;
        EXPECT_LE(wins(losers), 1) << "stage " << stage;
    }
}

TEST_F(Balance, HealingOnceADayIsEnoughForTheCrusade) {
    const std::vector<std::string> players[] = {{}, {"level=10", "soldiers=" + heroes(4, 10, 3, 1, 0)}};
    for (auto changes : players) {
        changes.insert(changes.end(), {"keys=100", "aurelLight=0"});
        EXPECT_THAT(stagesWon("returning", changes), testing::AllOf(testing::Ge(4), testing::Le(6)));
        changes.back() = "aurelLight=35";  // the price of healing on each of the seven days
        EXPECT_EQ(stagesWon("returning", changes), 7);
    }
}
