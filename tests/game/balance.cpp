// Whether the story is a fair game, measured with whole battles that play themselves.
#include "data/formation_data.h"
#include "devserver/goods.h"
#include "devserver/story.h"
#include "player/item_inventory_data_mgr.h"
#include "player/soldier_data_manager.h"
#include "tests/game/battle.h"
#include "tests/game/career.h"

namespace {
class Balance : public Battle {
protected:
    Balance() { CFormationData::GetInst().SetFormation(); }

    struct Result {
        int wins = 0;
        float seconds = 0;  // of a win, on average
    };

    // The player's first five soldiers: those who bear most stand in front.
    void field(const Server::User& user) {
        leaveBattle();
        roster().DestroyInst();
        store().DestroyInst();
        logIn(user);
        auto team = user.data.SoldierDataList;
        team.resize(std::min<std::size_t>(5, team.size()));
        std::ranges::stable_sort(team, std::greater(),
                                 [](auto& one) { return tables().GetMercenaryData(one.soldier_code)->MemDefence; });
        Formation formation{};
        constexpr int places[] = {1, 3, 5, 6, 8};
        for (std::size_t i = 0; i < team.size(); ++i) formation[places[i]] = team[i].soldier_pk;
        roster().SetFormation(Common::eFormationSlot::Dungeon, formation);
    }

    Result fightOut(std::uint32_t stage, int tries) {
        Result result;
        for (int seed = 1; seed <= tries; ++seed) {
            begin(stage, true, seed);
            int frames = 0;
            within(900, [&] {
                ++frames;
                return fight().IsEndGame();
            });
            if (fight().outcome == IFrameBattle::Outcome::won) {
                ++result.wins;
                result.seconds += frames / 30.f;
            }
        }
        result.seconds /= std::max(1, result.wins);
        return result;
    }
};

// Five heroes of a rank who have grown alike, each with weapon, armour and accessory of a grade.
std::string heroes(int rank, int level, int enchant, int grade, int plus) {
    std::vector<std::string> all;
    for (int family : {1010, 1020, 1050, 1060, 1080})
        all.push_back(fmt::format(R"({{"code": {0}, "level": {1}, "enchant": {2}, "transcend": {3},)"
                                  R"("wears": [[1000{4}, {5}], [2000{4}, {5}], [3000{4}, {5}]]}})",
                                  family + rank, level, enchant, std::max(0, (level - 30) / 2), grade, plus));
    return fmt::format("[{}]", fmt::join(all, ","));
}

Server::User playerOf(const Career& career) {
    auto user = somePlayer({"quests=[]"});
    user.data.SoldierDataList = career.team();
    user.data.ItemDataList = career.user().data.ItemDataList;
    return user;
}

Server::User owning(const std::string& soldiers) {
    return somePlayer({"level=40", "quests=[]", "soldiers=" + soldiers});
}
}

TEST_F(Balance, TheStartersGetAsFarAsTheSecondChaptersBoss) {
    constexpr int boss = 1102010;
    auto user = somePlayer({"quests=[]"}, "past-tutorial");
    Server::World world(now(), 1);
    for (int stage = Server::Story::first; stage != boss; stage = Server::Story::after(stage)) {
        field(user);
        EXPECT_EQ(fightOut(stage, 1).wins, 1) << stage;
        const int exp = tables().GetDungeonMonsterDB(stage).front()->MemEXP;
        Server::gainExp(world, user, exp);
        for (auto& one : user.data.SoldierDataList) Server::gainExp(user, one, exp);
    }
    field(user);
    EXPECT_LE(fightOut(boss, 8).wins, 3);

    // It takes what the way there has brought, and no crystal.
    Career career(now(), 1);
    for (int stage = Server::Story::first; stage != boss; stage = Server::Story::after(stage)) {
        career.enter(stage);
        career.finish(stage, true);
    }
    EXPECT_GE(career.user().own().cash, user.own().cash);
    field(playerOf(career));
    EXPECT_GE(fightOut(boss, 8).wins, 5) << career.told();
}

TEST_F(Balance, EachDifficultyEndsWithAStageThatTakesGrowthAndMinutes) {
    const struct {
        std::string team;
        std::vector<std::uint32_t> wins, loses;
    } cases[] = {{heroes(4, 12, 8, 2, 0), {1105010}, {1206010}},
                 {heroes(5, 20, 12, 3, 3), {1106010, 1206010}, {2304010}},
                 {heroes(5, 28, 24, 4, 5), {1306010, 1406010, 2104010}, {}},
                 {heroes(6, 30, 30, 5, 10), {2204010, 2304010}, {}}};
    for (auto& [team, wins, loses] : cases) {
        field(owning(team));
        for (const auto stage : wins) {
            const auto result = fightOut(stage, 3);
            EXPECT_GE(result.wins, 2) << stage;
            EXPECT_THAT(result.seconds, testing::AllOf(testing::Ge(60), testing::Le(180))) << stage;
        }
        for (const auto stage : loses) EXPECT_LE(fightOut(stage, 3).wins, 1) << stage;
    }
}

// Only the last stage of each chapter is fought out. CAREER=3 ./test -V -R Balance.AnHour fights and tells all of them;
// each number brings other luck.
TEST_F(Balance, AnHourADayLeadsThroughTheStoryInWeeks) {
    const char* luck = std::getenv("CAREER");
    Career career(now(), luck ? std::atoi(luck) : 1);
    const auto fights = [&](std::int32_t stage) {
        if (!luck && stage % 1000 != 10) return Result{1, 90};
        field(playerOf(career));
        return fightOut(stage, 1);
    };
    for (std::int32_t stage = Server::Story::first; stage;) {
        int losses = 0;
        Result result;
        for (;; ++losses, career.practise(8)) {
            ASSERT_LE(career.day, 60) << stage << " is too hard for " << career.told();
            career.enter(stage);
            result = fights(stage);
            career.finish(stage, result.wins);
            if (result.wins) break;
        }
        if (luck) fmt::print("{} lost {} seconds {:.0f} {}\n", stage, losses, result.seconds, career.told());
        EXPECT_THAT(result.seconds, testing::AllOf(testing::Ge(60), testing::Le(210))) << stage;
        constexpr int endOfWorld1 = 1406010;
        stage = stage == endOfWorld1 ? Server::Story::firstOfWorld2 : Server::Story::after(stage);
    }
    EXPECT_GE(career.day, 10);
}
