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
    void TargetStart();                                           // marks the targets of the chosen action
    void TargetStart_Warfare(Common::eTeamType side);             // marks the targets of this side's siege weapons
    void EndATK_Warfare();                                        // the volley of the siege weapons is over
    void AddBufTarget(const Fighter& fighter) { mark(fighter); }  // a buff has damaged it
    void SetCountAtk() { MemCntAtk = true; }  // the next action is a counter-attack, whose target isn't marked
    void Hit(const Fighter& by);
    // Starts the pause after an action, unless counter-attacks come first. `turnOver`: the player has passed.
    // `buffTurn`: nobody has acted, but the buffs have ticked.
    void EndActionStart(bool turnOver, bool buffTurn);
    void HideWin() { MemMoving = true; }  // a side has lost its last soldier: the next pause ends the wave
    void stop();                          // called when a new wave comes

    std::vector<int> MemTargetIdx;  // indices of the marked fighters in MemReadyAct
    bool MemWarfare = false;        // siege weapons are firing

private:
    enum class State {
        idle,
        // When a wave begins
        waveBegins,
        slideIn,
        // When a turn begins
        turnBegins,
        glow,
        actorComes,
        // When an action has been chosen
        targetsMarked,
        aimed,
        // After an action
        actionEnds,
        fade,
        pause,
        slideBegins,
        slide,
        revival,
        pauseEnds,  // continues with actorComes while somebody still has to act
        // After an action that has defeated a side; follows actionEnds
        waveEnds
    };
    void go(State state) {
        MemState = state;
        MemTime = 0;
    }
    void runState();
    bool lasted(float seconds, void (View::*progress)(float) = nullptr);
    View& view() const;
    bool IsAction() const;
    void mark(const Fighter& fighter);
    void markTargets(const Fighter& of, int action);
    void endSlideIn();
    void letActorAct();
    void endAction();
    void advanceOrder();
    void highlightActor();
    void endPause();

    View* view_ = nullptr;
    State MemState = State::idle;
    float MemTime = 0;    // seconds since the state began
    float frameTime = 0;  // seconds of the current frame that no state has used yet
    int MemOldWave = 0;
    bool MemCntAtk = false, MemTurnOver = false, MemBuffTurn = false, MemMoving = false;
};
