// A fighter's action from its decision to its end, and its walks across the field.
#include "battle/dungeon_run.h"
#include "battle/effects/field_layout.h"
#include "battle/effects/trigger_manager.h"
#include "battle/engine/battle_chr.h"
#include "battle/engine/battle_manager.h"
#include "battle/engine/frame_battle.h"
#include "battle/hud/overlay.h"
#include "battle/rules/actions.h"
#include "battle/rules/plans.h"
#include "engine/tween.h"
#include "engine/world.h"
#include "player/game_setting_mgr.h"

using Common::eDistance;
using Common::eMapType;

namespace {
// Converts the duration of a movement from frames, as clips give it, to seconds. The result is a tenth of a second
// shorter.
float secondsOf(int frames) { return std::max(static_cast<float>(frames) / 30 - 0.1f, 0.f); }

float reachOf(const Object& dummy) { return std::abs(dummy.worldPlace().x - dummy.parent()->worldPlace().x); }

// How an action reaches its targets. Clips read it as the number "Way".
enum Way {
    strikes,
    shoots,
    rains,  // falls on the whole enemy side
    helps
};
}

bool CBattleChr::Attack(Common::eAttackPage page) {
    auto& field = battle();
    const auto plan = MemTargeting[0];
    if (!Rules::Attack(field, *this, page)) {
        Log::note("{}, Count 0: it has no target to attack", object().name());
        return false;
    }
    const bool unmarked = field.is(eMapType::Raid) || field.atTheGate() || !isSoldier();
    if (!unmarked) FieldLayout::current().CreateTargeting(plan.Select, 100, plan.Target[0]->team());
    if (!field.isSiege()) director().BattleCameraEffect(*this, true, MemState == AniState::Critical, false);
    MemSkillPosType = eSkillPosType::Normal;
    startAction(!isSoldier() || !isMelee());
    return true;
}

void CBattleChr::SkillTarget(int slot) {
    Rules::SkillTarget(battle(), *this, slot);
    phase = Phase::decided;
    overlay().CreateSkillBoard(*this, currentSkill()->row->SkillName.localized());
    overlay().SetSkillTile(*this, slot);
    director().SetBattleMoveCamera(false);
    StopSkillAnimation();
}

void CBattleChr::ReserveSkill() {
    using enum Common::eTargetCondition;
    auto& field = battle();
    const auto& skill = *currentSkill()->row;

    const bool cameraEnabled = CGameSettingMgr::GetGameSettingValue(Common::eGameSettingType::eCamera) == 1;
    const bool scripted = team() == Common::Enemy ? !scriptedCamera.empty() : field.MemIntroBattle || field.firstBattle;
    const bool full = scripted || (team() == Common::Ally && critical());
    if (scripted || (cameraEnabled && (full || !field.isSiege())))
        director().BattleCameraEffect(*this, true, full, true);

    const bool middle = skill.Distance == eDistance::Center_Short || skill.Distance == eDistance::Center_Long;
    const bool wide = skill.RangeType == Common::eRangeType::All;
    const bool near = skill.Distance == eDistance::Short;
    MemSkillPosType =
        middle || (near && skill.TargetCondition == Map_Center) ? eSkillPosType::Range
        : skill.Distance == eDistance::Front_Short || (near && skill.TargetCondition == Front_Center_Enemy)
            ? eSkillPosType::Center
            : eSkillPosType::Normal;
    if (isRaidBoss()) Rules::updateRage(field, *this);
    startAction(isRaidBoss() || (!middle && (wide || !Rules::isCloseRange(skill.Distance))));
}

// Starts the action whose clip is in MemState. A melee attack runs up first; the clips of skills contain their own
// run-up.
void CBattleChr::startAction(bool far) {
    const bool wide = currentSkill() && currentSkill()->row->RangeType == Common::eRangeType::All;
    const bool shot = far || (currentSkill() && currentSkill()->row->Distance == eDistance::Center_Long);
    phase = Phase::moving;
    actionClip = MemState;
    MemState = AniState::Action;
    if (MemAnimator) {
        MemAnimator->set("Far", far);
        MemAnimator->set("Way", Rules::targetsOwnSide(*this) ? helps : !shot ? strikes : wide ? rains : shoots);
        MemAnimator->set("Use", currentSkill() ? static_cast<int>(currentSkill()->row->SkillEmployCondition) : 0);
        MemAnimator->set("Hits", Rules::hitCount(*this));
    }
    if (far || currentSkill() || !play(AniState::Ahead)) EndMoveTo();
}

// Called when the fighter has reached its target, or at once if it doesn't run there first. If the figure has no clip
// for the action, all hits land at once.
void CBattleChr::EndMoveTo() {
    dashing = false;
    if (phase != Phase::moving || MemNowAni == actionClip || play(actionClip)) return;
    for (int i = Rules::hitCount(*this); i > 0; --i) Hit("0,0,0");
    AttackBack(9);
}

void CBattleChr::StartAttack() { SetAnimationState(AniState::Ahead); }

void CBattleChr::Dash(int frames) {
    if (phase != Phase::moving) return;
    const auto& layout = FieldLayout::current();
    vec3 to = layout.range(team()).worldPlace();
    if (MemSkillPosType != eSkillPosType::Range) {
        const char* weapon = actionClip == AniState::Critical ? "Dummy_ATTACK_C"
                             : !currentSkill()                ? "Dummy_ATTACK_A"
                             : skillSlot % 2                  ? "Dummy_ATTACK_S2"
                                                              : "Dummy_ATTACK_S1";
        const auto& target = of(*MemAtkInfo.Target[0].ID);
        const float reach = reachOf(dummy(weapon)) + reachOf(target.dummy("Dummy_DAMAGE"));
        const float forward = target.object().world()[0].x > 0 ? -1 : 1;
        to = MemSkillPosType == eSkillPosType::Center ? layout.centre(target.team(), target.row()).worldPlace()
                                                      : target.object().worldPlace();
        to += vec3(forward * reach, -0.01f, 0);  // slightly lower than the target, and so drawn in front of it
    }
    dashing = true;
    const vec3 local = glm::inverse(wrapper().parent()->world()) * glm::vec4(to, 1);
    tween(wrapper()).move(local, secondsOf(frames)).ease(quadOut).then([this] {
        if (MemNowAni == AniState::Ahead) EndMoveTo();
        dashing = false;
    });
}

void CBattleChr::Back(int frames) {
    dashing = false;
    returning = true;
    tween(wrapper()).move(vec3(0), secondsOf(frames)).then([this] { EndLookTo(); });
}

void CBattleChr::AttackBack(int frames) {
    if (phase != Phase::moving) return;
    Back(frames);
    phase = Phase::ending;
}

void CBattleChr::EndFar() {
    if (phase == Phase::moving) phase = Phase::ending;
}

// Ends the action if a stun, a freeze or a flinch has interrupted its clip before the last event.
void CBattleChr::updateAction() {
    if (phase == Phase::moving) {
        const bool runsUp = MemNowAni == AniState::Ahead && (dashing || MemAnimator->progress() < 1);
        if (MemNowAni == AniState::Ahead && !runsUp)
            EndMoveTo();
        else if (!runsUp && (MemNowAni != actionClip || !isPlaying(actionClip) || MemAnimator->progress() >= 1))
            AttackBack(9);
    }
    if (phase == Phase::ending && !hasMissiles()) endAction();
}

void CBattleChr::endAction() {
    auto& field = battle();
    phase = Phase::none;
    director().BattleCameraEffect(*this, false, true, true);
    director().CenterSkillCamera();
    EndStopSkillAnimation();
    FieldLayout::current().DelTargeting();
    if (MemNowAni == actionClip) MemNowAni = AniState::Idle;
    if (MemState == AniState::Action) MemState = AniState::Idle;
    endHighlight();

    Rules::endAction(field, *this);
    if (!field.IsCounterAttack() && !isSiegeWeapon()) field.pace.EndActionStart(false, false);
}

// During a skill, its caster and its targets are on layers of their own. At present, this changes nothing that the
// player sees, since all cameras of a battle show these layers.

void CBattleChr::StopSkillAnimation() {
    for (auto& slot : MemAtkInfo.Target) of(*slot.ID).object().layer("SoloTarget");
    object().layer("SoloPlayer");
}

void CBattleChr::EndStopSkillAnimation() {
    if (director().IsEffectCam()) return;
    const auto back = [](Fighter& one) { of(one).object().layer(one.team() == Common::Ally ? "Player" : "Enemy"); };
    back(*this);
    for (auto& slot : MemAtkInfo.Target) back(*slot.ID);
    if (director().MemEndBattle == Common::eEndBattleEffect::None && !FieldLayout::current().large()) battle().resume();
}

// Walking

void CBattleChr::walk() {
    hold(false);
    MemNowAni = AniState::Idle;
    if (MemAnimator) MemAnimator->play("Move");
}

void CBattleChr::walkIn(float seconds) {
    walk();
    tween(wrapper()).move(vec3(0), seconds).then([this] { StartMoveTo(); });
}

void CBattleChr::StartMoveTo() {
    play(AniState::Idle, 0.3f);
    if (auto* frame = IFrameBattle::current(); frame && frame->MemLoadLv == Common::eBattleProc::CHAR_MOVING)
        frame->MemLoadLv = Common::eBattleProc::DUN_TALK;
}

void CBattleChr::joinBattle() {
    MemFriendMove = true;
    walk();
    tween(wrapper()).move(vec3(0), 1.5f).then([this] { StartFriendMove(); });
}

void CBattleChr::StartFriendMove() {
    auto& field = battle();
    MemFriendMove = false;
    const auto lent = std::exchange(dungeonRun().SelectFriend, std::nullopt);
    if (!lent) return;
    play(AniState::Idle, 0.3f);
    if (field.firstBattle) {
        Rules::SetAutoTargeting(field, *this, true);
        MemReserveSkill = 2;
        field.Skill(*this);
    } else {
        Rules::SetAutoWeaponTargeting(field, *this);
        field.Attack(*this, Common::eAttackPage::Normal);
    }
    field.MemEndAttackID.push_back(lent->FriendUserPK);
    field.MemFriendUserPK = lent->FriendUserPK;
}

// Not called by the game's clips

// The action continues with the clip of this skill.
void CBattleChr::DashSkill(int slot) {
    static constexpr AniState clips[] = {AniState::Skill01, AniState::Skill02, AniState::Skill03, AniState::Skill04};
    if (slot >= 0 && slot < std::ssize(clips)) SetAnimationState(actionClip = clips[slot]);
    SetState(AniState::Action);
}

void CBattleChr::GoMoveTo() {
    walk();
    if (battle().isSiege()) battle().StartWaveEffect();
}

void CBattleChr::WarfareMoveTo() {
    tween(wrapper()).move(vec3(0), 0.6f).then([this] { StartMoveTo(); });
    if (auto* gate = World::find("SiegeGate"))
        if (auto* clips = gate->get<Animator>()) clips->play("Gate_AnimationBack");
}

void CBattleChr::FriendMoveTo() {
    play(AniState::Idle, 0.3f);
    battle().Attack(*this, Common::eAttackPage::Normal);
}
