// Whole battles between random soldiers and monsters. A seed determines everything in a battle, also its kind: of
// twenty seeds in a row, one gives a battle in the arena, one a guild battle, two give sieges, two raids, eight real
// stages, and six battles against random monsters. BATTLES=1-10000 ./test -R SeededBattles.End fights the battles of
// these seeds.
#include <random>

#include "battle/dungeon_run.h"
#include "battle/effects/trigger_manager.h"
#include "data/formation_data.h"
#include "data/raid.h"
#include "data/stage_id.h"
#include "data/tables.h"
#include "features/arena/arena_data_manager.h"
#include "features/arena/frame_arena.h"
#include "features/guild_battle/guild_battle_manager.h"
#include "features/guild_battle/loading.h"
#include "features/raid/loading.h"
#include "features/raid/raid_data_manager.h"
#include "player/soldier_data_manager.h"
#include "tests/game/siege.h"

namespace {
// Checks that only one fighter acts at a time, and that each fighter that can act does so once in each turn.
class TurnWatch {
public:
    void check() {
        const auto& field = battle();
        if (std::exchange(turn, field.MemNowTurn) != field.MemNowTurn) {
            EXPECT_TRUE(wasIdle) << "a turn or a wave must not begin during an action";
            EXPECT_TRUE(!turn || !field.pace.IsState()) << "the buffs must tick before the first action of a turn";
            for (auto* one : mustAct) {
                const auto acts = std::ranges::count(field.MemEndAttackID, one->MemPkID);
                // If a new wave begins, the last turn may have ended before everybody had acted.
                EXPECT_TRUE(acts == 1 || turn <= 1) << acts << " actions of a soldier in one turn";
                EXPECT_EQ(one->MemReserveSkill, -1)
                    << "a command must be forgotten after its action, or the soldier repeats it for ever";
            }
            mustAct = {field.MemReadyAct.begin(), field.MemReadyAct.end()};
        }
        std::erase_if(mustAct, [](auto* one) { return !one->alive() || !one->canAct(); });

        int acting = 0;
        for (auto* one : field.MemCharData) acting += !one->isSiegeWeapon() && CBattleChr::of(*one).acting();
        EXPECT_LE(acting, 1);
        EXPECT_TRUE(wasIdle || acting <= actingBefore) << "an action must not begin during another";
        actingBefore = acting;
        wasIdle = field.IsEndAtkAni_Counter();
    }

private:
    int turn = 0, actingBefore = 0;
    bool wasIdle = true;
    std::set<Fighter*> mustAct;
};

class SeededBattles : public Battle {
protected:
    std::vector<const MercenaryBase*> soldiers, monsters;
    std::set<std::uint32_t> figures, skills, buffs, stages;  // those that no battle has contained yet
    std::vector<std::uint32_t> realStages;                   // with their own monsters; of the story, the easy ones

    SeededBattles() {
        std::set<std::tuple<std::string_view, std::array<std::uint32_t, 4>, std::uint32_t>> kinds;
        for (const auto code : tables().MemMerCenaryBaseData.keys()) {
            const auto* row = tables().GetMercenaryData(code);
            const bool isSiegeWeapon =
                row->MemType == eMercenaryType::Siege || row->MemType == eMercenaryType::Garrison;
            if (isSiegeWeapon || row->MemCode > 1000000 ||
                !kinds.emplace(row->MemEName, row->MemActiveSkill, row->MemPassiveSkill).second)
                continue;
            (row->MemSoldierType == eMercenaryBattleType::eEnemy ? monsters : soldiers).push_back(row);
            figures.insert(code);
        }
        for (const int kind : {1, 2, 3}) figures.insert(Raid::codeOf(kind, 1));
        for (auto& map : tables().MemHellPartMapData) realStages = map.PartMapInDungeonID;
        for (auto& stage : tables().MemDungeonBaseData) {
            using enum Common::eMapType;
            const bool isInStory = stage.Type == Normal || stage.Type == Boss;
            if (stage.Type == Tower || stage.Type == Dailly || (isInStory && StageId::difficulty(stage.DungeonID) == 0))
                realStages.push_back(stage.DungeonID);
        }
        stages = {realStages.begin(), realStages.end()};
        CFormationData::GetInst().SetFormation();
        for (auto* engines : {&tables().MemAttUnitList, &tables().MemDefUnitList})
            for (const auto kind : *engines) figures.insert(kind + 1);
        for (auto& row : tables().MemActSkillData) skills.insert(row.Code);
        for (auto& row : tables().MemBuffBaseData) buffs.insert(row.BuffCode);
    }

    // Creates the team and the enemies of a seed, and returns the stage. Successive seeds go through all soldiers and
    // monsters, so that each of them gets to fight.
    std::uint32_t prepareBattle(unsigned seed) {
        constexpr std::uint32_t stage = 1201003;  // its own monsters are replaced, so it must not be in realStages
        std::mt19937 random(seed);
        std::array places{0, 1, 2, 3, 4, 5, 6, 7, 8};
        const auto pickFighter = [&](unsigned turn) {
            const auto at = turn % (soldiers.size() + monsters.size());
            return at < soldiers.size() ? soldiers[at] : monsters[at - soldiers.size()];
        };
        const int level = static_cast<int>(1 + random() % 30);
        Formation formation{};
        std::ranges::shuffle(places, random);
        for (unsigned i = 0, count = 1 + random() % 5; i < count; ++i) {
            const auto* row = i ? soldiers[random() % soldiers.size()] : soldiers[seed % soldiers.size()];
            formation[places[i]] = 9000 + i;
            roster().ChangeSoldier(
                9000 + i, std::make_shared<CSoldierDataBase>(
                              CSoldierDataBase{.MemMercenaryBase = row, .MemServerId = 9000 + i, .MemLevel2 = level}));
        }
        roster().SetFormation(Common::eFormationSlot::Dungeon, formation);

        auto& waves = CFormationData::GetInst().MemFormation[stage];
        waves.assign(1 + random() % 3, {});
        for (auto& wave : waves) {
            std::ranges::shuffle(places, random);
            for (unsigned i = 0, count = 1 + random() % 5; i < count; ++i) {
                const auto* row = pickFighter(i == 0 && &wave == &waves[0] ? seed : static_cast<unsigned>(random()));
                wave[places[i]] = {.MonsterID = row->MemCode,
                                   .Lv = level,
                                   .Money = 10,
                                   .Boss = i == 0 && &wave == &waves.back() && random() % 3 == 0};
            }
        }
        dungeonRun().MemRewardData = {.MemRewardType = std::array{1, 2, 3, 12, 14}[random() % 5],
                                      .MemRewardCode = 1011,
                                      .MemDropMonsterPos = places[0]};
        Prefs::set("eCamera", static_cast<int>(1 + random() % 2));
        if (seed % 5 != 1 && seed % 5 != 3) return stage;
        const auto real = realStages[seed * 2 / 5 % realStages.size()];
        stages.erase(real);
        return real;
    }

    // Starts a battle against another player, whose defence is the stage's first wave.
    void beginAgainstPlayer(std::uint32_t stage, unsigned seed) {
        using enum Common::eFormationSlot;
        for (const auto slot : {ArenaAtt, TownAtt, GuildBattleAtt})
            roster().SetFormation(slot, roster().GetFormation(Dungeon));
        CArenaMatchData match{.FormationTap = static_cast<int>(seed % 3), .FormationLevel = 5};
        for (int place = 0; place < 9; ++place)
            if (const auto& one = CFormationData::GetInst().MemFormation[stage][0][place])
                match.DuelUserSoldier[place] = {8000 + place, static_cast<int>(one->MonsterID), 0, one->Lv};
        if (seed % 20 == 15) {
            guildBattle().MemMapIdx = static_cast<int>(seed / 20) % GuildBattle::zones;
            guildBattle().MemDefenceInfo = {1, "", match.FormationTap, match.FormationLevel, match.DuelUserSoldier};
            return startBattle<CFrameLoad_GuildBattle>(true, seed);
        }
        if (seed % 10) {
            arena().GetMatchList() = match;
            return startBattle<CFrameLoad_Arena>(true, seed);
        }
        sieges().GetDefensePlayerData().DuelUserData = match;
        const auto four = [](int first) {
            return SiegeRules::Slots{1 + first % 6, 1 + (first + 1) % 6, 1 + (first + 2) % 6, 1 + (first + 3) % 6};
        };
        const int turn = static_cast<int>(seed / 10);
        SiegeArms{.defends = turn % 2 == 1, .own = four(turn), .theirs = four(turn + 3)}.apply();
        startBattle<CFrameLoad_Warfare>(true, seed);
    }

    // Starts a raid against a boss that others may have damaged before.
    void beginInRaid(unsigned seed) {
        using enum Common::eFormationSlot;
        roster().SetFormation(RaidDun, roster().GetFormation(Dungeon));
        const int turn = static_cast<int>(seed / 10), boss = Raid::codeOf(turn % 3 + 1, turn % 7 + 1);
        const int hp = static_cast<int>(tables().GetMercenaryData(boss)->MemHp);
        raids().setRooms(
            {{.BC = boss, .Hp = hp / (1 + turn % 50), .MH = hp, .ET = now() + std::chrono::hours(4), .UP = 1}});
        raids().RoomPK = 1;
        startBattle<CFrameLoad_Raid>(true, seed);
    }

    // Fights the battle of a seed and checks it all the time. Returns the hit points of all fighters after each action.
    std::vector<float> fightAndCheck(unsigned seed) {
        SCOPED_TRACE(fmt::format("BATTLES={0}-{0} ./test -R SeededBattles.End", seed));
        leaveBattle();
        const auto stage = prepareBattle(seed);
        if (seed % 10 == 4)
            beginInRaid(seed);
        else
            seed % 5 ? startStage(stage, true, seed) : beginAgainstPlayer(stage, seed);
        std::vector<float> course;
        int acts = 0, idle = 0;
        TurnWatch turns;
        for (bool acted = false; !battleFrame().IsEndGame() && battle().MemSecond < 600 && !HasFailure(); step()) {
            if (std::exchange(acts, battle().MemNowAct) != acts)
                for (idle = 0; auto* one : battle().MemCharData) course.push_back(one->MemChrStatus.MemHp);
            EXPECT_LT(++idle, 30 * 30) << "nobody has acted for 30 seconds; the battle's state is "
                                       << static_cast<int>(battleFrame().MemLoadLv);
            for (auto* one : battle().MemCharData) {
                const bool acting = CBattleChr::of(*one).acting();
                EXPECT_TRUE(one->MemChrStatus.MemHp <= one->MemChrStatus.MemMaxHp && !(one->alive() && one->fallen()));
                EXPECT_FALSE(acting && !acted && !one->alive()) << "a dead soldier must not act";
                EXPECT_FALSE(one->MemState == AniState::Die && cameraLeaves())
                    << "the camera must not leave while a soldier is still falling";
                if (acting) {
                    const auto code = one->MemChrStatus.MemDataID;
                    figures.erase(one->isRaidBoss() ? Raid::codeOf(Raid::kindOf(code), 1) : code);
                    skills.erase(one->MemSkill_ID());
                }
                for (auto* list : {&one->MemBuffList, &one->MemEndBuffList})
                    for (auto& buff : *list) buffs.erase(buff.MemID);
            }
            acted = battle().CheckEndAttack();
            turns.check();
        }
        EXPECT_EQ(fmt::format("{}", fmt::join(std::exchange(warnings, {}), "\n")), "");
        return course;
    }

    static bool cameraLeaves() {
        return CTriggerManager::GetInst().MemEndBattle == Common::eEndBattleEffect::MoveCenter;
    }

    static int countObjects(const Object& below) {
        if (below.name() == "SoundManager") return 0;  // it keeps as many sources as were ever needed at once
        int count = 1;
        for (auto& child : below.children()) count += countObjects(*child);
        return count;
    }
};
}

TEST_F(SeededBattles, EndAndLeaveNoObjectsBehind) {
    unsigned first = 1, last = 1200;
    const char* seedRange = std::getenv("BATTLES");
    if (seedRange) std::sscanf(seedRange, "%u-%u", &first, &last);
    std::optional<int> left;
    for (auto seed = first; seed <= last && !HasFailure(); ++seed) {
        fightAndCheck(seed);
        leaveBattle();
        EXPECT_EQ(countObjects(World::root()), left.value_or(countObjects(World::root())))
            << "a battle must leave no objects behind; its seed was " << seed;
        left = countObjects(World::root());
    }
    if (seedRange || HasFailure()) return;
    for (auto* waiting : {&figures, &skills, &buffs, &stages})
        EXPECT_EQ(*waiting, std::set<std::uint32_t>())
            << "these figures, skills, buffs or stages have not appeared in any battle";
}

TEST_F(SeededBattles, TakeTheSameCourseFromTheSameSeed) {
    const auto course = fightAndCheck(7);
    EXPECT_NE(fightAndCheck(8), course);
    EXPECT_EQ(fightAndCheck(7), course);
}
