#pragma once
#include <vector>

#include "battle/rules/kinds.h"

struct Fighter;

// Times the pauses between actions, in which the turn order moves on and the fallen are revived. A battle continues
// only while this is idle (IsState). The turn bar displays the order; battles without a turn bar have the same pauses.
class TurnPace {
public:
    // Displays the turn order. Indices refer to the battle's MemReadyAct; times run from 0 to 1.
    class View {
    public:
        virtual ~View() = default;
        virtual void waveBegins() {}
        virtual void slideIn(float /*time*/) {}  // the last call passes exactly 1
        virtual void turnBegins() {}
        virtual void actorReady() {}
        virtual void targetsMarked() {}       // they are in MemTargetIdx
        virtual void blowLanded() {}          // on the targets in MemTargetIdx
        virtual void actionEnds() {}          // an action has ended; MemTargetIdx still has its targets
        virtual void fade(float /*time*/) {}  // the last call passes exactly 1
        virtual void orderAdvanced() {}
        virtual void slideBegins() {}
        virtual void slide(float /*time*/) {}  // the last call passes exactly 1
        virtual void revived() {}
        virtual void waveEnds() {}  // a side is defeated, or a new wave comes
    };
    void setView(View* view) { view_ = view; }  // null: there is no display

    void InitSetting();
    void Update();  // called every frame
    bool IsState() const { return MemState == State::idle; }

    void BattleStart();  // called every turn, but only has an effect on a wave's first
    void TurnStart() { MemState = State::turnBegins; }
    void TargetStart();
    void TargetStart_Warfare(Common::eTeamType side);
    void EndATK_Warfare();
    void AddBufTarget(const Fighter& fighter) { mark(fighter); }
    void SetCountAtk() { MemCntAtk = true; }
    void Hit(const Fighter& by);
    void EndActionStart(bool turnOver, bool buffTurn);
    void HideWin() { MemMoving = true; }
    void stop();  // called when a new wave comes

    std::vector<int> MemTargetIdx;
    bool MemWarfare = false;  // siege weapons are firing

private:
    enum class State {
        idle,
        waveBegins,
        slideIn,
        turnBegins,
        glow,
        actorComes,
        targetsMarked,
        aimed,
        actionEnds,
        fade,
        pause,
        slideBegins,
        slide,
        revival,
        pauseEnds,
        waveEnds
    };
    void go(State state) {
        MemState = state;
        MemTime = 0;
    }
    bool lasted(float seconds, void (View::*progress)(float) = nullptr);
    View& view() const;
    bool IsAction() const;
    void mark(const Fighter& fighter);
    void markTargets(const Fighter& of, int action);
    void endAction();
    void highlightActor();
    void endPause();

    View* view_ = nullptr;
    State MemState = State::idle;
    float MemTime = 0;
    int MemOldWave = 0;
    bool MemCntAtk = false, MemTurnOver = false, MemBuffTurn = false, MemMoving = false;
};
