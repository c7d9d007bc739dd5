// Chooses who acts and how: by the player's command, by automatic play, or as a counter-attack.
#include "app/define.h"
#include "battle/dungeon_run.h"
#include "battle/effects/effect_manager.h"
#include "battle/effects/trigger_manager.h"
#include "battle/effects/warfare_formation.h"
#include "battle/engine/battle_chr.h"
#include "battle/engine/battle_manager.h"
#include "battle/engine/char_mngr.h"
#include "battle/engine/frame_battle.h"
#include "battle/hud/overlay.h"
#include "battle/rules/actions.h"
#include "battle/rules/life.h"
#include "battle/rules/plans.h"
#include "battle/rules/turn_order.h"
#include "engine/clock.h"
#include "player/soldier_data_manager.h"

using namespace CTurnManager;
using Common::eAttackPage;
using Common::eBattleProc;

namespace {
IFrameBattle& frame() { return *IFrameBattle::current(); }
CSkillManager& panel() { return CSkillManager::GetInst(); }

bool friendWaits() {
    const auto& chosen = dungeonRun().SelectFriend;
    return chosen && chosen->FriendUserPK != 0;
}
}

void CBattleManager::InitAttack() {
    MemCounterAtkList.clear();
    MemEndAttackID.clear();
    panel().MemReserveManual.reset();
}

void CBattleManager::reserve(Fighter& actor, eAttackPage page) {
    MemReserveATK = &actor;
    MemReserveATKType = page;
    frame().MemLoadLv = eBattleProc::UI_WAIT_ATK;
}

void CBattleManager::skipAction() { pace.EndActionStart(false, false); }

// Called when an action has been chosen or skipped. Clears the buttons and markers.
void CBattleManager::endChoice(Fighter& actor) {
    // SetSkillData still needs the command, which is reset below.
    if (std::exchange(MemNowAtk, 0)) frame().hud().SetSkillData(0);
    panel().MemReserveManual.reset();
    CBattleChr::of(actor).removeMarkers();
    MemEndAttackID.push_back(actor.MemPkID);
}

void CBattleManager::ReserveAttack() {
    if (!MemReserveATK) return;
    auto& actor = CBattleChr::of(*std::exchange(MemReserveATK, nullptr));
    if (!(MemReserveATKType == eAttackPage::Skill ? Skill(actor) : Attack(actor, MemReserveATKType))) skipAction();
    actor.MemReserveSkill = -1;
}

bool CBattleManager::Attack(CBattleChr& actor, eAttackPage page) {
    if (!actor.Attack(page)) return false;
    actor.MemChrStatus.MemUseActPoint = actor.record->MemAttack_Action;
    if (page == eAttackPage::Next) {
        ++MemJoinAtkCnt;
        for (auto& camera : director().MemCams)
            if (camera) camera->on = false;
    }
    return true;
}

bool CBattleManager::Skill(CBattleChr& actor) {
    const int slot = actor.MemReserveSkill - 1;
    if (slot < 0 || !actor.skills[slot] || actor.MemTargeting[slot + 1].Target.empty()) return false;
    actor.MemChrStatus.MemUseActPoint = slot == 0 ? actor.record->MemSkill0_Action : actor.record->MemSkill1_Action;
    MemDelayChr = &actor;
    actor.SkillTarget(slot);
    return true;
}

// Automatic play

bool CBattleManager::AttackUpdate() {
    if (over()) return true;
    if (!IsReadyAct(*this)) return !CheckFirstHit();
    if (!CheckFirstHit() || !IsEndAtkAni_Counter() || director().IsEffectCam()) return true;

    auto& actor = *NowAct(*this);
    if (Rules::CheckEnemyALLDead(*this, actor.team())) return true;

    if (actor.alive() && actor.canBeTargeted() && actor.canAct())
        chooseAction(actor);
    else
        actor.MemReserveSkill = -1;
    if (actor.MemReserveSkill < 0)
        skipAction();
    else
        reserve(actor, actor.MemReserveSkill == 0 ? eAttackPage::Normal : eAttackPage::Skill);
    endChoice(actor);
    return true;
}

// Chooses the best action, unless a lesson has already chosen one.
void CBattleManager::chooseAction(Fighter& actor) {
    const int best = Rules::AutoSkill(*this, actor);
    if (actor.MemReserveSkill < 0) actor.MemReserveSkill = best;
}

// Play by hand

bool CBattleManager::ManualAttack() {
    if (over() || !IsEndAtkAni() || !CheckFirstHit() || callFriend()) return false;
    if (!IsReadyAct(*this)) return true;
    auto& actor = CBattleChr::of(*NowAct(*this));
    if (!actor.alive() || !actor.canAct()) {
        endChoice(actor);
        skipAction();
        return false;
    }
    if (MemNowAtk != actor.MemPkID) {
        MemNowAtk = actor.MemPkID;
        panel().MemReserveManual.reset();
        frame().hud().SetSkillData(MemNowAtk);
        Rules::SetAutoTargeting(*this, actor, false);
    }
    if (panel().MemReserveManual)
        executeCommand();
    else
        showMarkers(actor);
    return false;
}

// A command that can't be carried out is discarded, and the player is asked again.
void CBattleManager::executeCommand() {
    auto& actor = *NowAct(*this);
    const auto [key, action] = *panel().MemReserveManual;
    const bool attack = action == CSkillManager::ReserveManual::attack;
    if (key == actor.MemPkID && action > 0 && !actor.MemTargeting[attack ? 0 : action].Target.empty()) {
        if (!attack || actor.mayAttack()) {
            actor.MemReserveSkill = attack ? 0 : action;
            reserve(actor, attack ? eAttackPage::Normal : eAttackPage::Skill);
        }
    }
    endChoice(actor);
}

void CBattleManager::showMarkers(CBattleChr& actor) {
    if (!actor.ActionEffect) actor.ActionEffect = actor.pointAt("sfx-ui@targetgreen");
    const auto& attack = actor.MemTargeting[0].Target;
    if (!actor.TargetEffect && !attack.empty())
        actor.TargetEffect = CBattleChr::of(*attack[0]).pointAt("sfx-ui@targetred");
}

bool CBattleManager::awaitsCommand(std::int64_t key) const {
    const auto* frame = IFrameBattle::current();
    return key != 0 && key == MemNowAtk && frame && frame->MemLoadLv == eBattleProc::ATTACK_Wait && !over() && !halts &&
           !automatic() && pace.IsState() && !panel().MemReserveManual;
}

void CBattleManager::pass() {
    if (!awaitsCommand(MemNowAtk)) return;
    auto& actor = *find(MemNowAtk);
    actor.MemChrStatus.MemUseActPoint = actor.record->MemTurn_Action;
    endChoice(actor);
    pace.EndActionStart(true, false);
}

// Counter-attacks: at most one after each action

bool CBattleManager::CounterAttack() {
    if (over() || !IsEndAtkAni_Counter()) return true;
    if (!IsCounterAttack()) return false;
    auto* winner = Rules::rollCounterAttack(*this);
    if (winner) overlay().CreateCountAttack(CBattleChr::of(*winner));
    if (!winner || !Rules::planCounterAttack(*this, *winner)) {
        skipAction();
        return false;
    }
    pace.SetCountAtk();
    reserve(*winner, eAttackPage::Count);
    return true;
}

// The friend's attack

// Starts the friend's attack if the player has asked for it. False: they haven't.
bool CBattleManager::callFriend() {
    if (!std::exchange(panel().MemFriend, false)) return false;
    frame().hud().GoBattleFriend();
    if (friendWaits()) FriendAttack();
    return true;
}

void CBattleManager::StartAttack() {
    if (GetNowTurnType(*this) == Common::Ally && !isSiege()) callFriend();
}

void CBattleManager::FriendAttack() {
    const auto& lent = *dungeonRun().SelectFriend;
    // The party of the first battle takes the first two rows.
    const int place = firstBattle ? 6 : roster().GetFormationNum(Define::FRIEND, Common::eFormationSlot::Dungeon);
    auto* existing = find(Define::FRIEND);  // the friend's soldier may have been there from the start
    if (place < 0 || (existing && !(existing->alive() && existing->canAct()))) return;
    if (auto* commanded = find(MemNowAtk)) endChoice(*commanded);  // the friend attacks instead of this soldier
    if (existing)
        CBattleChr::of(*existing).StartFriendMove();
    else if (auto* newcomer = CCharMngr::GetInst().Create(Recruit::friendSoldier(lent, place)))
        newcomer->joinBattle();
}

// Volleys of siege weapons, which fire a tenth of a second apart

void CBattleManager::StartWeapon(Common::eTeamType team) {
    MemWeaponCamEffc = false;
    MemSiegeDelayTime = 1;
    MemAtkWeaponIdx = 0;
    for (auto* weapon : std::span(MemFormationWeapon[team]).first(Define::WarfaceWeapon[team]))
        if (weapon) Rules::SetAutoWeaponTargeting(*this, *weapon);
}

bool CBattleManager::AttackWeapon(Common::eTeamType team) {
    if (over()) return true;
    if (MemSiegeDelayTime >= 0.1f) {
        if (MemAtkWeaponIdx >= Define::WarfaceWeapon[team]) return true;
        auto* weapon = MemFormationWeapon[team][MemAtkWeaponIdx++];
        if (weapon && weapon->MemBattleInfo.TypeBattleObj == Common::eTypeBattleObj::Weapon) {
            if (Attack(CBattleChr::of(*weapon), eAttackPage::Weapon) && !std::exchange(MemWeaponCamEffc, true))
                CWarfareFormation::GetInst().PlayWeaponCamera(team);
            MemSiegeDelayTime = 0;
        }
    }
    MemSiegeDelayTime += Clock::dt();
    return false;
}
