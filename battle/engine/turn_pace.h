#pragma once
#include <vector>

#include "battle/rules/kinds.h"

struct Fighter;

// The beat of a battle: the pauses between two actions, in which the order moves on and the fallen rise. Frames go on
// only while it is idle. The turn bar pictures it; a battle without one has the same beat.
class TurnPace {
public:
    // Whoever pictures it. An index counts in the field's MemReadyAct; a time runs from 0 to 1.
    class View {
    public:
        virtual ~View() = default;
        virtual void waveBegins() {}
        virtual void slideIn(float /*time*/) {}  // ends with exactly 1
        virtual void turnBegins() {}
        virtual void actorReady() {}
        virtual void aims() {}                // at MemTargetIdx
        virtual void hits() {}                // them
        virtual void actionEnds() {}          // MemTargetIdx still tells who was struck
        virtual void fade(float /*time*/) {}  // ends with exactly 1
        virtual void advanced() {}            // the order has moved on
        virtual void resorts() {}
        virtual void slide(float /*time*/) {}  // ends with exactly 1
        virtual void revived() {}
        virtual void leaves() {}  // a side is wiped out, or a new wave comes
    };
    void watch(View* view) { view_ = view; }  // null: nobody does

    void InitSetting();
    void Update();  // once a frame
    bool IsState() const { return MemState == State::idle; }

    void BattleStart();  // of every turn; only a wave's first does something
    void TurnStart() { MemState = State::turnBegins; }
    void TargetStart();
    void TargetStart_Warfare(Common::eTeamType side);
    void EndATK_Warfare();
    void AddBufTarget(const Fighter& fighter) { mark(fighter); }
    void SetCountAtk() { MemCntAtk = true; }
    void Hit(const Fighter& by);
    void EndActionStart(bool turnOver, bool buffTurn);
    void HideWin() { MemMoving = true; }
    void stop();  // a new wave comes

    std::vector<int> MemTargetIdx;
    bool MemWarfare = false;  // siege weapons fire

private:
    enum class State {
        idle,
        waveBegins,
        slideIn,
        turnBegins,
        glow,
        actorComes,
        aims,
        aimed,
        actionEnds,
        fade,
        pause,
        resorts,
        slide,
        revival,
        closes,
        leaves
    };
    void go(State state) {
        MemState = state;
        MemTime = 0;
    }
    bool lasted(float seconds, void (View::*told)(float) = nullptr);
    View& view() const;
    bool IsAction() const;
    void mark(const Fighter& fighter);
    void markTargets(const Fighter& of, int action);
    void endAction();
    void greetActor();
    void close();

    View* view_ = nullptr;
    State MemState = State::idle;
    float MemTime = 0;
    int MemOldWave = 0;
    bool MemCntAtk = false, MemTurnOver = false, MemBuffTurn = false, MemMoving = false;
};
