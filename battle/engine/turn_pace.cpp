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
    auto* watching = view_;
    *this = {};
    view_ = watching;
}

void TurnPace::stop() {
    view().leaves();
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
    go(State::aims);
    MemTargetIdx.clear();
    markTargets(*actor, actor->MemReserveSkill);
}

void TurnPace::TargetStart_Warfare(Common::eTeamType side) {
    MemWarfare = true;
    go(State::aims);
    MemTargetIdx.clear();
    for (auto* weapon : std::span(battle().MemFormationWeapon[side]).first(Define::WarfaceWeapon[side]))
        if (weapon) markTargets(*weapon, 0);
}

void TurnPace::EndATK_Warfare() {
    MemWarfare = false;
    MemTargetIdx.clear();
}

void TurnPace::Hit(const Fighter& by) {
    if (&by == NowAct(battle())) view().hits();
}

void TurnPace::EndActionStart(bool turnOver, bool buffTurn) {
    MemTurnOver = turnOver;
    MemBuffTurn = buffTurn;
    MemCntAtk = battle().IsCounterAttack();
    if (!MemCntAtk) go(State::actionEnds);
}

bool TurnPace::lasted(float seconds, void (View::*told)(float)) {
    MemTime += Clock::dt();
    if (told) (view().*told)(std::min(MemTime / seconds, 1.f));
    return MemTime >= seconds;
}

void TurnPace::Update() {
    switch (MemState) {
        using enum State;
        case idle: break;
        case waveBegins:
            view().waveBegins();
            go(slideIn);
            break;
        case slideIn:
            if (!lasted(0.37f, &View::slideIn)) break;
            go(idle);
            if (std::ranges::any_of(battle().MemCharData, &Fighter::willRise))
                EndActionStart(false, true);  // runs the same steps as after a tick, which revive the fallen
            else if (!IFrameBattle::now()->mode().buffsFirst)
                greetActor();
            break;
        case turnBegins:
            view().turnBegins();
            go(glow);
            break;
        case glow:
            if (lasted(0.15f)) go(actorComes);
            break;
        case actorComes:
            if (!lasted(0.2f)) break;
            view().actorReady();
            go(idle);
            if (!IsAction() && !MemWarfare) EndActionStart(false, false);
            break;
        case aims:
            view().aims();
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
            if (!lasted(0.4f)) break;
            MemBuffTurn || MemWarfare ? CTurnManager::Update(battle()) : NextAct(battle());
            view().advanced();
            go(resorts);
            break;
        case resorts:
            greetActor();
            view().resorts();
            go(slide);
            break;
        case slide:
            if (lasted(0.15f, &View::slide)) go(revival);
            break;
        case revival:
            if (Rules::revive(battle())) {
                view().revived();
                go(closes);
            }
            break;
        case closes: close(); break;
        case leaves:
            if (lasted(0.2f) && Rules::revive(battle())) {
                view().leaves();
                go(idle);
            }
            break;
    }
}

// While a turn is being prepared, a stunned fighter doesn't lose its action yet.
bool TurnPace::IsAction() const {
    const auto state = IFrameBattle::now()->MemLoadLv;
    return state == eBattleProc::START_TEAM_BUFF || state == eBattleProc::TEAM_TURN_EFFECT || !IsReadyAct(battle()) ||
           NowAct(battle())->canAct();
}

void TurnPace::endAction() {
    view().actionEnds();
    if (auto* actor = NowAct(battle())) CBattleChr::of(*actor).stepBack();
    const bool wipedOut = std::exchange(MemMoving, false);
    if (wipedOut || MemBuffTurn) MemTargetIdx.clear();
    go(wipedOut ? State::leaves : MemBuffTurn ? State::pause : State::fade);
}

void TurnPace::greetActor() {
    if (IsReadyAct(battle())) CBattleChr::of(*NowAct(battle())).stepForward();
}

void TurnPace::close() {
    for (auto* one : battle().MemReadyAct)
        if (one->MemChrStatus.MemAct == BattleChrStatus::Act::just)
            one->MemChrStatus.MemAct = BattleChrStatus::Act::done;
    go(State::idle);
    auto& state = IFrameBattle::now()->MemLoadLv;
    if (IsReadyAct(battle()))
        go(State::actorComes);
    else if (state != eBattleProc::Intro_Talk1)
        state = eBattleProc::END_ATTACK;
    if (MemTurnOver) state = eBattleProc::ATTACK;
}
