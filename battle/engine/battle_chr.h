#pragma once
#include <map>

#include "battle/effects/effect_manager.h"
#include "battle/rules/fighter.h"
#include "engine/animator.h"
#include "engine/widgets.h"

// A fighter on the field. It sits on its model, whose clips call it; the model's parent is the wrapper that is moved
// about, and the wrapper's parent is its place.
class CBattleChr : public IEffect, public Fighter {
public:
    static CBattleChr& of(Fighter& fighter) { return static_cast<CBattleChr&>(fighter); }
    Object& wrapper() const { return *object().parent(); }

    // Its model: figure.cpp
    Ref<Animator> MemAnimator;
    std::map<std::string, Ref<Object>, std::less<>> MemDummylst;
    void FindAll_Dummy(Object& root);
    Object* findDummy(std::string_view name) const;  // null when there is none
    Object& dummy(std::string_view name) const;      // the model itself when there is none
    void ChildSpriteColor(Colour colour);
    void flash(std::string_view colour);  // RRGGBB
    void wearBuffs(bool shown);           // the effects that last as long as a buff
    void SetAnimationState(AniState state);
    void hold(bool still);
    bool MemSilent = false;  // it says nothing
    Ref<Object> MemEfcAniCam;
    std::string filmedBy;                    // a story's camera for its next skill, whatever the player has set
    Ref<Object> ActionEffect, TargetEffect;  // mark it, and whom it would strike, while the player chooses
    void unmark();
    void stepForward();  // its turn has come
    void stepBack();

    // Acting: action.cpp
    bool Attack(Common::eAttackPage page);  // false: it has nobody to strike
    void SkillTarget(int slot);             // decides; the skill starts when it has been presented
    void ReserveSkill();
    void StopSkillAnimation();  // the spotlight on it and its targets
    void EndStopSkillAnimation();
    bool acting() const { return phase != Phase::none; }  // from the decision until its action is closed
    bool MemEndAtkAni() const { return !acting() && !returning; }
    bool rests() const;  // nothing of it is to be waited for

    // Walking
    void walkIn(float seconds);
    void joinIn();           // the friend's soldier runs in and strikes once,
    void StartFriendMove();  // or strikes from where it stands
    bool MemFriendMove = false;

    // Landing: hits.cpp
    enum class Via { clip, missile, effect };
    void land(const std::string& token, Via via, Fighter* only = nullptr);
    void Hit(const std::string& token) override { land(token, Via::clip); }
    void Missile(const std::string& token);
    void Effect(int id) override;
    void SetThroughAttackEffect();
    std::vector<Ref<Object>> MemMissileEfc;  // in flight, and area effects that have still to hit
    bool missilesFly() const;

    // A passive skill's effect that makes it flinch, while that plays.
    Ref<Object> stinging;
    bool MemLastBuffHit() const { return bool(stinging); }

    // Falling: death.cpp
    void CheckDie();
    void awaitRevival();
    void rise();
    Ref<Object> MemRevivalEfc, MemTombstone;

private:
    void awake() override;
    void update() override;
    bool play(AniState clip, float blend = 0);  // false: the figure lacks it
    bool plays(AniState clip) const { return MemAnimator && MemAnimator->clip() == nameOf(clip); }
    void SetState(AniState state);  // unless it is down or stunned
    void CheckEndAnimation();
    void fadeFlash();

    void begin(bool far);
    void EndMoveTo();
    void StartAttack();
    void DashSkill(int slot);
    void Dash(int frames);
    void Back(int frames);
    void EndLookTo() { returning = false; }
    void AttackBack(int frames);
    void EndFar();
    void watchAction();
    void close();

    void walk();
    void StartMoveTo();
    void GoMoveTo();
    void WarfareMoveTo();
    void FriendMoveTo();

    std::uint32_t shownFor(std::uint32_t usual) const;
    void landOn(TargetInfo& slot, std::uint32_t usual);
    void colMissile(const std::string& token);
    void launch(const std::string& token, bool livingOnly);
    void EndMissile(Object& missile, std::uint32_t id, CBattleChr& target);
    void EndMissileEffect(Object& missile, std::uint32_t id);
    void EndMove(Object& missile, std::uint32_t id, CBattleChr& target);
    Object* makeEffect(std::uint32_t id, Object* on);
    void effectOnTargets(int id);
    void FirstTargetEffect(int id);
    bool effectOn(CBattleChr& target, std::uint32_t id);
    void CasleEffect();
    void Sound(const std::string& token);
    void Voice(const std::string& token);
    void RandSound(const std::string& token);

    void EndDieProc();
    void giveUp();
    void dropLoot();

    enum class Phase { none, decided, moving, ending } phase = Phase::none;
    enum class eSkillPosType { Normal, Center, Range } MemSkillPosType{};
    bool dashing = false, returning = false, held = false;
    AniState MemNowAni = AniState::Idle, actionClip = AniState::Attack;
    Colour MemHitColor;
    float MemHitClrTime = 0;
    std::map<std::uint32_t, Ref<Object>> DebuffEfc;
};
