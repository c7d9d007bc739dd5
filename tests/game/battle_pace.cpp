// The beat of turns: what is told after what, who acts next, and how the turn goes on.
#include "battle/engine/turn_pace.h"

#include "battle/rules/turn_order.h"
#include "data/formation_data.h"
#include "data/tables.h"
#include "player/soldier_data_manager.h"
#include "tests/game/battle.h"

using enum Common::eBattleProc;

namespace {
// A battle that waits for a command, with a beat of its own.
class Pace : public Battle, TurnPace::View {
protected:
    TurnPace pace;
    std::string told;
    std::vector<Fighter*> order;

    Pace() {
        constexpr std::int64_t key = 9000;
        CFormationData::GetInst().SetFormation();
        roster().ChangeSoldier(
            key, std::make_shared<CSoldierDataBase>(CSoldierDataBase{
                     .MemMercenaryBase = tables().GetMercenaryData(1014), .MemServerId = key, .MemLevel2 = 20}));
        roster().SetFormation(Common::eFormationSlot::Dungeon, {key});
        begin(1101003, false);
        EXPECT_TRUE(within(30, [] { return battle().awaitsCommand(key); }));
        order = battle().MemReadyAct;
        pace.watch(this);
    }

    void clear() {
        pace.InitSetting();
        told.clear();
        battle().MemReadyAct = order;
        battle().MemCounterAtkList.clear();
        for (auto* one : order) {
            one->MemChrStatus.MemAct = BattleChrStatus::Act::due;
            one->MemBuffSt.Action = true;
        }
        fight().MemLoadLv = UI_WAIT_ATK_UPDATE;
    }
    // For so many frames at most.
    bool rests(int frames = 100) {
        while (frames-- > 0 && !pace.IsState()) pace.Update();
        return pace.IsState();
    }
    void stunAll() {
        for (auto* one : order) one->MemBuffSt.Action = false;
    }
    Fighter& falls() {
        auto& one = *order.back();
        one.MemChrStatus.MemHp = 0;
        one.MemRevivalValue = 1000;
        one.MemState = AniState::Die;
        return one;
    }

private:
    void ends(const char* step, float time) {
        if (time >= 1) told += step;
    }
    void waveBegins() override { told += "wave "; }
    void slideIn(float time) override { ends("slides-in ", time); }
    void turnBegins() override { told += "turn "; }
    void actorReady() override { told += "ready "; }
    void aims() override { told += "aims "; }
    void actionEnds() override { told += "ends "; }
    void fade(float time) override { ends("fades ", time); }
    void advanced() override { told += "advanced "; }
    void slide(float time) override { ends("slides ", time); }
    void revived() override { told += "revived "; }
    void leaves() override { told += "leaves "; }
};
}

TEST_F(Pace, EachBeatTakesItsStepsAndKnowsWhoActsNext) {
    const std::string next = "advanced slides revived ";
    const struct {
        const char* what;
        std::function<void()> begin;
        std::string told;
        bool movesOn = false;  // somebody else's turn has come
        Common::eBattleProc then = UI_WAIT_ATK_UPDATE;
    } cases[] = {
        {"an action", [&] { pace.EndActionStart(false, false); }, "ends fades " + next + "ready ", true},
        {"a tick", [&] { pace.EndActionStart(false, true); }, "ends " + next + "ready "},
        {"a turn let go", [&] { pace.EndActionStart(true, false); }, "ends fades " + next + "ready ", true, ATTACK},
        {"the turn's last action",
         [&] {
             for (auto* one : order) one->MemChrStatus.MemAct = BattleChrStatus::Act::done;
             pace.EndActionStart(false, false);
         },
         "ends fades " + next, false, END_ATTACK},
        {"an action that is struck back at",
         [&] {
             battle().MemCounterAtkList = {order[1]};
             pace.EndActionStart(false, false);
         },
         ""},
        {"an aim", [&] { pace.TargetStart(); }, "aims "},
        {"a blow back",
         [&] {
             pace.SetCountAtk();
             pace.TargetStart();
         },
         ""},
        {"an aim after it",
         [&] {
             pace.SetCountAtk();
             pace.TargetStart();
             pace.TargetStart();
         },
         "aims "},
        {"an aim of nobody",
         [&] {
             battle().MemReadyAct.clear();
             pace.TargetStart();
         },
         "", true},
        {"a turn", [&] { pace.TurnStart(); }, "turn ready "},
        {"a turn in which nobody can act",
         [&] {
             stunAll();
             pace.TurnStart();
         },
         "turn ready ends fades " + next, false, END_ATTACK},
        {"a new wave", [&] { pace.BattleStart(); }, "wave slides-in "},
        {"the same wave's next turn",
         [&] {
             pace.BattleStart();
             rests();
             told.clear();
             pace.BattleStart();
         },
         ""},
        {"a wave that is over",
         [&] {
             pace.HideWin();
             pace.EndActionStart(false, false);
         },
         "ends leaves "},
    };
    for (auto& one : cases) {
        SCOPED_TRACE(one.what);
        clear();
        one.begin();
        EXPECT_TRUE(rests());
        EXPECT_EQ(told, one.told);
        EXPECT_EQ(CTurnManager::NowAct(battle()) != order[0], one.movesOn);
        EXPECT_EQ(fight().MemLoadLv, one.then);
    }
}

TEST_F(Pace, WhoIsToRiseIsWaitedForUntilItLies) {
    const struct {
        const char* what;
        std::function<void()> begin;
        std::string before, after;
    } cases[] = {
        {"an action", [&] { pace.EndActionStart(false, false); }, "ends fades advanced slides ", "revived ready "},
        {"a new wave", [&] { pace.BattleStart(); }, "wave slides-in ends advanced slides ", "revived ready "},
        {"a wave that is over",
         [&] {
             pace.HideWin();
             pace.EndActionStart(false, false);
         },
         "ends ", "leaves "},
    };
    for (auto& one : cases) {
        SCOPED_TRACE(one.what);
        clear();
        auto& fallen = falls();
        one.begin();
        EXPECT_FALSE(rests());
        EXPECT_EQ(std::exchange(told, ""), one.before);
        fallen.MemState = AniState::Dead;
        EXPECT_TRUE(rests());
        EXPECT_EQ(told, one.after);
        EXPECT_TRUE(fallen.alive());
    }
    clear();
    pace.HideWin();
    pace.EndActionStart(false, false);
    EXPECT_FALSE(rests(5)) << "the last one falls for a moment";
}
