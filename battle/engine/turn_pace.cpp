#include "battle/engine/turn_pace.h"

#include "app/define.h"
#include "battle/engine/battle_chr.h"
#include "battle/engine/battle_manager.h"
#include "battle/engine/frame_battle.h"
#include "battle/rules/life.h"
#include "battle/rules/turn_order.h"
#include "engine/clock.h"

using namespace CTurnManager;
using Common::eBattleProc;

TurnPace::View& TurnPace::view() const {
    static View nobody;
    return view_ ? *view_ : nobody;
}

void TurnPace::InitSetting() {
    auto* view = view_;
    *this = {};
    view_ = view;
}

void TurnPace::stop() {
    view().waveEnds();
    go(State::idle);
    MemTargetIdx.clear();
    MemMoving = MemCntAtk = false;
}

void TurnPace::BattleStart() {
    if (std::exchange(MemOldWave, battle().MemNowWave) != battle().MemNowWave) go(State::waveBegins);
}

void TurnPace::mark(const Fighter& fighter) {
    const auto& order = battle().MemReadyAct;
    if (const auto at = std::ranges::find(order, &fighter); at != order.end())
        MemTargetIdx.push_back(static_cast<int>(at - order.begin()));
}

void TurnPace::markTargets(const Fighter& of, int action) {
    for (auto* target : of.MemTargeting[std::max(action, 0)].Target)
        if (target != &of) mark(*target);
}

void TurnPace::TargetStart() {
    const auto* actor = NowAct(battle());
    if (std::exchange(MemCntAtk, false) || !actor) return;
    go(State::targetsMarked);
    MemTargetIdx.clear();
    markTargets(*actor, actor->MemReserveSkill);
}

void TurnPace::TargetStart_Warfare(Common::eTeamType side) {
    MemWarfare = true;
    go(State::targetsMarked);
    MemTargetIdx.clear();
    for (auto* weapon : std::span(battle().MemFormationWeapon[side]).first(Define::WarfaceWeapon[side]))
        if (weapon) markTargets(*weapon, 0);
}

void TurnPace::EndATK_Warfare() {
    MemWarfare = false;
    MemTargetIdx.clear();
}

void TurnPace::Hit(const Fighter& by) {
    if (&by == NowAct(battle())) view().blowLanded();
}

void TurnPace::EndActionStart(bool turnOver, bool buffTurn) {
    MemTurnOver = turnOver;
    MemBuffTurn = buffTurn;
    MemCntAtk = battle().IsCounterAttack();
    if (!MemCntAtk) go(State::actionEnds);
}

bool TurnPace::lasted(float seconds, void (View::*progress)(float)) {
    MemTime += std::exchange(frameTime, 0.f);
    if (progress) (view().*progress)(std::min(MemTime / seconds, 1.f));
    if (MemTime < seconds) return false;
    frameTime = MemTime - seconds;
    return true;
}

// A state that ends within a frame leaves the rest of the frame's time to the next one. So the pauses are equally long
// at each frame rate and speed.
void TurnPace::Update() {
    frameTime = Clock::dt();
    for (auto last = State::idle; MemState != last && MemState != State::idle;) {
        last = MemState;
        runState();
    }
}

void TurnPace::runState() {
    switch (MemState) {
        using enum State;
        case idle: break;
        case waveBegins:
            view().waveBegins();
            go(slideIn);
            break;
        case slideIn:
            if (lasted(0.37f, &View::slideIn)) endSlideIn();
            break;
        case turnBegins:
            view().turnBegins();
            go(glow);
            break;
        case glow:
            if (lasted(0.15f)) go(actorComes);
            break;
        case actorComes:
            if (lasted(0.2f)) letActorAct();
            break;
        case targetsMarked:
            view().targetsMarked();
            frameTime = 0;  // the marks appear only now
            go(aimed);
            break;
        case aimed:
            if (lasted(0.15f)) go(idle);
            break;
        case actionEnds: endAction(); break;
        case fade:
            if (lasted(0.15f, &View::fade)) {
                MemTargetIdx.clear();
                go(pause);
            }
            break;
        case pause:
            if (lasted(0.4f)) advanceOrder();
            break;
        case slideBegins:
            highlightActor();
            view().slideBegins();
            go(slide);
            break;
        case slide:
            if (lasted(0.15f, &View::slide)) go(revival);
            break;
        case revival:
            if (Rules::revive(battle())) {
                view().revived();
                go(pauseEnds);
            }
            break;
        case pauseEnds: endPause(); break;
        case waveEnds:
            if (lasted(0.2f) && Rules::revive(battle())) {
                view().waveEnds();
                go(idle);
            }
            break;
    }
}

void TurnPace::endSlideIn() {
    go(State::idle);
    if (std::ranges::any_of(battle().MemCharData, &Fighter::willRevive))
        EndActionStart(false, true);  // runs the same steps as after a tick, which revive the fallen
    else if (!IFrameBattle::current()->mode().buffsFirst)
        highlightActor();
}

// The battle continues while this is idle. A fighter that can't act loses its action.
void TurnPace::letActorAct() {
    view().actorReady();
    go(State::idle);
    if (!IsAction() && !MemWarfare) EndActionStart(false, false);
}

// While a turn is being prepared, a stunned fighter doesn't lose its action yet.
bool TurnPace::IsAction() const {
    const auto state = IFrameBattle::current()->MemLoadLv;
    return state == eBattleProc::START_TEAM_BUFF || state == eBattleProc::TEAM_TURN_EFFECT || !IsReadyAct(battle()) ||
           NowAct(battle())->canAct();
}

void TurnPace::endAction() {
    view().actionEnds();
    if (auto* actor = NowAct(battle())) CBattleChr::of(*actor).endHighlight();
    const bool wipedOut = std::exchange(MemMoving, false);
    if (wipedOut || MemBuffTurn) MemTargetIdx.clear();
    go(wipedOut ? State::waveEnds : MemBuffTurn ? State::pause : State::fade);
}

// After a tick of the buffs or a volley, nobody's turn is over; only the dead leave the order.
void TurnPace::advanceOrder() {
    MemBuffTurn || MemWarfare ? CTurnManager::Update(battle()) : NextAct(battle());
    view().orderAdvanced();
    go(State::slideBegins);
}

void TurnPace::highlightActor() {
    if (IsReadyAct(battle())) CBattleChr::of(*NowAct(battle())).highlight();
}

void TurnPace::endPause() {
    for (auto* one : battle().MemReadyAct)
        if (one->MemChrStatus.MemAct == BattleChrStatus::Act::justActed)
            one->MemChrStatus.MemAct = BattleChrStatus::Act::done;
    go(State::idle);
    auto& state = IFrameBattle::current()->MemLoadLv;
    if (IsReadyAct(battle()))
        go(State::actorComes);
    else if (state != eBattleProc::Intro_Talk1)
        state = eBattleProc::END_ATTACK;
    if (MemTurnOver) state = eBattleProc::ATTACK;
}
