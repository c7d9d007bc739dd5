// TurnPace: the pauses between actions, the order of their steps, the next fighter to act, and how the turn continues.
#include "battle/engine/turn_pace.h"

#include <regex>

#include "battle/rules/turn_order.h"
#include "data/formation_data.h"
#include "data/tables.h"
#include "engine/clock.h"
#include "player/soldier_data_manager.h"
#include "tests/game/battle.h"

using enum Common::eBattleProc;

namespace {
// A battle that waits for a command, and a separate TurnPace to be tested.
class Pace : public Battle, protected TurnPace::View {
protected:
    TurnPace pace, *observed = &pace;
    std::string steps;  // the steps that were reported, each followed by the indices in MemTargetIdx
    float seconds = 0;  // game time that has passed
    float frameSeconds = 0.002f;
    double lastStepTime = 0;
    std::vector<Fighter*> order;
    struct : Dice {  // with these dice, every attack hits and is countered
        int integer(int below) override { return below / 2; }
        float real(float from, float) override { return from; }
    } dice;
    Dice* const originalDice = battle().dice;

    Pace() {
        constexpr std::int64_t key = 9000;
        CFormationData::GetInst().SetFormation();
        roster().ChangeSoldier(
            key, std::make_shared<CSoldierDataBase>(CSoldierDataBase{
                     .MemMercenaryBase = tables().GetMercenaryData(1014), .MemServerId = key, .MemLevel2 = 20}));
        roster().SetFormation(Common::eFormationSlot::Dungeon, {key});
        startStage(1100003, false);
        EXPECT_TRUE(within(30, [] { return battle().awaitsCommand(key); }));
        order = battle().MemReadyAct;
        EXPECT_GE(order.size(), 3u);
        pace.setView(this);
    }
    ~Pace() override {
        clear();
        battle().dice = originalDice;
    }

    // Resets the pace and the battle. The first fighter's attack targets the second fighter, and its skill targets the
    // first and the third.
    void clear() {
        pace.InitSetting();
        steps.clear();
        seconds = 0;
        Clock::speed(2);
        battle().MemReadyAct = order;
        battle().MemCounterAtkList.clear();
        battle().MemFormationWeapon = {};
        for (auto* one : order) {
            one->MemChrStatus.MemAct = BattleChrStatus::Act::due;
            one->MemBuffSt.Action = true;
        }
        order[0]->MemTargeting[0].Target = {order[1]};
        order[0]->MemTargeting[1].Target = {order[0], order[2]};
        order[0]->MemReserveSkill = 0;
        battleFrame().MemLoadLv = UI_WAIT_ATK_UPDATE;
    }
    // Runs until the pace is idle. Returns false if that takes longer than this many seconds.
    bool runUntilIdle(float maxSeconds = 3) {
        for (float time = 0; time < maxSeconds && !pace.IsState(); time += Clock::dt()) {
            Clock::tick(frameSeconds);
            pace.Update();
            seconds += Clock::dt();
        }
        return pace.IsState();
    }
    void aim() {
        pace.TargetStart();
        runUntilIdle();
    }
    void endAction(bool turnOver = false, bool tick = false) {
        pace.EndActionStart(turnOver, tick);
        runUntilIdle();
    }
    void fireVolley() {
        order[1]->MemTargeting[0].Target = {order[0]};
        battle().MemFormationWeapon[Common::Enemy][3] = order[1];
        pace.TargetStart_Warfare(Common::Enemy);
        runUntilIdle();
    }
    // Continues the real battle, and observes its own pace.
    void continueBattle(bool automatic = true) {
        for (auto* one : order) one->skills = {};
        battle().dice = &dice;
        observed = &battle().pace;
        observed->setView(this);
        Clock::speed(1);
        Prefs::set("AutoSkill", automatic);
        battleFrame().MemLoadLv = ATTACK_Wait;
    }
    // Returns the reported steps, with # instead of the targets, and without the hits.
    std::string stepsWithoutTargets() const {
        return std::regex_replace(std::regex_replace(steps, std::regex("[0-9]+"), "#"), std::regex("hits# "), "");
    }
    static bool isLarger(Fighter& one) { return CBattleChr::of(one).object().scale().x > 1.1f; }
    void stunAll() {
        for (auto* one : order) one->MemBuffSt.Action = false;
    }
    void markAllActed() {
        for (auto* one : order) one->MemChrStatus.MemAct = BattleChrStatus::Act::done;
    }
    Fighter& killLast() {
        auto& one = *order.back();
        one.MemChrStatus.MemHp = 0;
        one.MemRevivalValue = 1000;
        one.MemState = AniState::Die;
        return one;
    }

    // Adds a step to `steps`. Gradual steps report their progress from 0 to 1, and are only added at 1.
    void record(const char* step, float time = 1) {
        if (time < 1) return;
        lastStepTime = Clock::now();
        steps += step;
        for (const int marked : observed->MemTargetIdx) steps += std::to_string(marked);
        steps += " ";
    }

private:
    void waveBegins() override { record("wave"); }
    void slideIn(float time) override { record("slides-in", time); }
    void turnBegins() override { record("turn"); }
    void actorReady() override { record("ready"); }
    void targetsMarked() override { record("aims"); }
    void blowLanded() override { record("hits"); }
    void actionEnds() override { record("ends"); }
    void fade(float time) override { record("fades", time); }
    void orderAdvanced() override { record("advanced"); }
    void slide(float time) override { record("slides", time); }
    void revived() override { record("revived"); }
    void waveEnds() override { record("leaves"); }
};
}

TEST_F(Pace, EachPauseHasItsStepsDurationAndNextActor) {
    const std::string next = "advanced slides revived ", ends = "ends fades " + next;
    const struct {
        const char* pause;
        std::function<void()> begin;
        std::string steps;
        float seconds = 0;
        bool nextActs = false;  // another fighter acts next
        Common::eBattleProc nextState = UI_WAIT_ATK_UPDATE;
    } cases[] = {
        {"an action",
         [&] {
             aim();
             pace.Hit(*order[1]);
             pace.Hit(*order[0]);
             endAction();
         },
         "aims1 hits1 ends1 fades1 " + next + "ready ", 1.05f, true},
        {"a skill",
         [&] {
             order[0]->MemReserveSkill = 1;
             aim();
             aim();
         },
         "aims2 aims2 ", 0.3f},
        {"buffs that tick",
         [&] {
             pace.AddBufTarget(*order[1]);
             endAction(false, true);
         },
         "ends1 " + next + "ready ", 0.75f},
        {"buffs that tick before a turn in which all fighters are stunned",
         [&] {
             stunAll();
             battleFrame().MemLoadLv = START_TEAM_BUFF;
             endAction(false, true);
             battleFrame().MemLoadLv = TEAM_TURN_EFFECT;
             endAction(false, true);
         },
         "ends " + next + "ready ends " + next + "ready ", 1.5f, false, TEAM_TURN_EFFECT},
        {"an action that the player has skipped", [&] { endAction(true); }, ends + "ready ", 0.9f, true, ATTACK},
        {"an action after a skipped one",
         [&] {
             endAction(true);
             battleFrame().MemLoadLv = UI_WAIT_ATK_UPDATE;
             endAction();
         },
         ends + "ready " + ends + "ready ", 1.8f, true},
        {"the turn's last action",
         [&] {
             markAllActed();
             endAction();
         },
         ends, 0.7f, false, END_ATTACK},
        {"the turn's last action before a dialogue",
         [&] {
             markAllActed();
             battleFrame().MemLoadLv = Intro_Talk1;
             endAction();
         },
         ends, 0.7f, false, Intro_Talk1},
        {"an action that will be countered",
         [&] {
             battle().MemCounterAtkList = {order[1]};
             endAction();
         },
         ""},
        {"a counter-attack, whose target isn't marked, and the next action",
         [&] {
             pace.SetCountAtk();
             aim();
             EXPECT_EQ(steps, "");
             aim();
         },
         "aims1 ", 0.15f},
        {"an action without any fighters",
         [&] {
             battle().MemReadyAct.clear();
             aim();
         },
         "", 0, true},
        {"a turn", [&] { pace.TurnStart(); }, "turn ready ", 0.35f},
        {"a turn without any fighters",
         [&] {
             battle().MemReadyAct.clear();
             pace.TurnStart();
         },
         "turn ready ", 0.35f, true},
        {"a turn in which nobody can act",
         [&] {
             stunAll();
             pace.TurnStart();
         },
         "turn ready " + ends, 1.05f, false, END_ATTACK},
        {"a volley of siege engines, which isn't an action of the first fighter",
         [&] {
             stunAll();
             aim();
             fireVolley();
             endAction();
         },
         "aims1 aims0 ends0 fades0 " + next + "ready ", 1.2f},
        {"the turn after a volley",
         [&] {
             stunAll();
             fireVolley();
             pace.EndATK_Warfare();
             pace.TurnStart();
         },
         "aims0 turn ready " + ends, 1.2f, false, END_ATTACK},
        {"a new wave", [&] { pace.BattleStart(); }, "wave slides-in ", 0.37f},
        {"the same wave's next turn",
         [&] {
             pace.BattleStart();
             runUntilIdle();
             pace.BattleStart();
         },
         "wave slides-in ", 0.37f},
        {"the end of a wave, and an action in the next one",
         [&] {
             aim();
             pace.HideWin();
             endAction();
             endAction();
         },
         "aims1 ends1 leaves " + ends + "ready ", 1.25f, true},
        {"a new wave in the middle of an action",
         [&] {
             aim();
             pace.HideWin();
             pace.SetCountAtk();
             pace.EndActionStart(false, false);
             pace.stop();
             EXPECT_TRUE(pace.IsState());
             endAction();
         },
         "aims1 leaves1 " + ends + "ready ", 1.05f, true},
    };
    for (auto& one : cases) {
        SCOPED_TRACE(one.pause);
        clear();
        one.begin();
        EXPECT_TRUE(runUntilIdle());
        EXPECT_EQ(steps, one.steps);
        EXPECT_NEAR(seconds, one.seconds, 0.1f);
        EXPECT_EQ(CTurnManager::NowAct(battle()) != order[0], one.nextActs);
        EXPECT_EQ(battleFrame().MemLoadLv, one.nextState);
        for (auto* fighter : order) EXPECT_NE(fighter->MemChrStatus.MemAct, BattleChrStatus::Act::justActed);
    }
}

TEST_F(Pace, PausesAreEquallyLongAtEachFrameRate) {
    for (const float rate : {60, 30}) {
        SCOPED_TRACE(rate);
        clear();
        frameSeconds = 1 / rate;
        endAction();
        EXPECT_NEAR(seconds, 0.9f, 0.07f);
    }
}

TEST_F(Pace, RevivalWaitsUntilTheFighterHasFallen) {
    const struct {
        const char* pause;
        std::function<void()> begin;
        std::string before, after;
    } cases[] = {
        {"an action", [&] { pace.EndActionStart(false, false); }, "ends fades advanced slides ", "revived ready "},
        {"a new wave", [&] { pace.BattleStart(); }, "wave slides-in ends advanced slides ", "revived ready "},
        {"the end of a wave",
         [&] {
             pace.HideWin();
             pace.EndActionStart(false, false);
         },
         "ends ", "leaves "},
    };
    for (auto& one : cases) {
        SCOPED_TRACE(one.pause);
        clear();
        auto& fallen = killLast();
        one.begin();
        EXPECT_FALSE(runUntilIdle());
        EXPECT_EQ(std::exchange(steps, ""), one.before);
        fallen.MemState = AniState::Dead;
        EXPECT_TRUE(runUntilIdle());
        EXPECT_EQ(steps, one.after);
        EXPECT_TRUE(fallen.alive());
    }
    clear();
    pace.HideWin();
    pace.EndActionStart(false, false);
    EXPECT_FALSE(runUntilIdle(0.15f)) << "the battle must wait while the last enemy falls";
}

// Plays a whole turn in which every attack is countered, and one fighter is bleeding.
TEST_F(Pace, TurnBeginsWithBuffsAndContinuesWithActionsAndCounterAttacks) {
    constexpr std::uint32_t bleeding = 1, counterUp = 24;
    for (auto* one : order) {
        one->MemChrStatus.MemHp = one->MemChrStatus.MemMaxHp = 1e6;
        one->MemBuffList.push_back({.MemID = counterUp, .MemTurn = 9, .BuffValue = {100, 0}});
    }
    order[0]->MemBuffList.push_back({.MemID = bleeding, .MemTurn = 9});
    continueBattle();
    const int turn = battle().MemNowTurn + 1;
    EXPECT_TRUE(within(60, [turn] { return battle().MemNowTurn == turn; }));
    steps.clear();
    std::set<Fighter*> acting;
    const auto checkNewAction = [&](Fighter& one) {
        if (one.MemBattleInfo.AttackPage == Common::eAttackPage::Count) return record("counters");
        EXPECT_GT(Clock::now() - lastStepTime, 0.15) << "the player must see the target for a moment before the action";
        for (auto* other : order) EXPECT_EQ(isLarger(*other), other == &one);
        EXPECT_EQ(one.MemChrStatus.MemUseActPoint, one.record->MemAttack_Action);
        record("acts");
    };
    EXPECT_TRUE(within(60, [&] {
        for (auto* one : order)
            if (!CBattleChr::of(*one).acting())
                acting.erase(one);
            else if (acting.insert(one).second)
                checkNewAction(*one);
        return battle().MemNowTurn > turn;
    }));
    EXPECT_GT(Clock::now() - lastStepTime, 0.5) << "a turn must end with a pause";

    std::string expected = "ends# advanced slides revived ready turn ";
    for (std::size_t i = 0; i < order.size(); ++i)
        expected += "ready aims# acts# counters# ends# fades# advanced slides revived ";
    EXPECT_EQ(stepsWithoutTargets(), expected);
}

TEST_F(Pace, NewWaveCountsTwoTurnsForSkillsAndOneForBuffs) {
    auto& soldier = *order[0];
    soldier.MemCoolDownTime[0].MemSkill = 9;
    soldier.MemBuffList = {{.MemID = 17, .MemTurn = 9}};
    for (auto* one : order)
        if (one->team() == Common::Enemy) one->MemChrStatus.MemHp = one == order[1];
    continueBattle();
    ASSERT_TRUE(within(30, [] { return battle().MemNowWave == 2 && battle().MemNowTurn == 1; }));
    EXPECT_EQ(stepsWithoutTargets(), "aims# ends# leaves leaves ") << "no turn must begin on an empty field";
    EXPECT_EQ(soldier.MemCoolDownTime[0].MemSkill, 7);
    EXPECT_EQ(soldier.MemBuffList.at(0).MemTurn, 8);
}

TEST_F(Pace, AttacksWithoutTargetAndSkippedActionsEnd) {
    auto& soldier = *order[0];
    const auto ends = [acts = battle().MemNowAct] { return battle().MemNowAct > acts; };
    CSkillManager::GetInst().MemReserveManual = {soldier.MemPkID, CSkillManager::ReserveManual::attack};
    continueBattle(false);
    ASSERT_TRUE(within(5, [] { return battleFrame().MemLoadLv == UI_WAIT_ATK_UPDATE; }));
    soldier.MemTargeting[0].Target.clear();
    EXPECT_TRUE(within(5, ends));

    ASSERT_TRUE(within(60, [&] { return battle().awaitsCommand(soldier.MemPkID); }));
    const auto passed = [acts = battle().MemNowAct] { return battle().MemNowAct > acts; };
    battle().pass();
    EXPECT_TRUE(within(5, passed));
    EXPECT_FALSE(isLarger(soldier));
}
