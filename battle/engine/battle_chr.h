#pragma once
#include <map>

#include "battle/effects/effect_manager.h"
#include "battle/rules/fighter.h"
#include "engine/animator.h"
#include "engine/widgets.h"

// A fighter's figure on the field. The component is on the model, whose clips call its operations. The model's parent
// is the wrapper, which moves; the wrapper's parent is the fighter's place.
class CBattleChr : public IEffect, public Fighter {
public:
    static CBattleChr& of(Fighter& fighter) { return static_cast<CBattleChr&>(fighter); }
    Object& wrapper() const { return *object().parent(); }

    // Model and poses (figure.cpp). Dummies are the model's named anchor points.
    Ref<Animator> MemAnimator;
    std::map<std::string, Ref<Object>, std::less<>> MemDummylst;
    void FindAll_Dummy(Object& root);
    Object* findDummy(std::string_view name) const;  // null when there is none
    Object& dummy(std::string_view name) const;      // the model itself when there is none
    void ChildSpriteColor(Colour colour);
    void flash(std::string_view colour);  // RRGGBB
    void showBuffEffects(bool shown);     // effects that last as long as a buff
    void SetAnimationState(AniState state);
    void hold(bool still);
    bool MemSilent = false;                  // it plays no voices
    Ref<Object> MemEfcAniCam;                // the close-up of its action; null: none is shown
    std::string scriptedCamera;              // name of a close-up that no setting switches off; empty: the usual one
    Ref<Object> ActionEffect, TargetEffect;  // markers on it and its target while the player chooses
    void removeMarkers();
    Object* pointAt(std::string_view pointer);  // puts this marker on it; null if the template doesn't exist
    void highlight();                           // when its turn comes
    void endHighlight();

    // Actions (action.cpp)
    bool Attack(Common::eAttackPage page);                // false: it has no target
    void SkillTarget(int slot);                           // decides the skill, which starts after its presentation
    void ReserveSkill();                                  // starts the skill that was decided
    void StopSkillAnimation();                            // moves the caster and its targets to layers of their own
    void EndStopSkillAnimation();                         // moves them back, and resumes the usual speed
    bool acting() const { return phase != Phase::none; }  // from the decision until the end of its action
    bool MemEndAtkAni() const { return !acting() && !returning; }
    bool isIdle() const;  // nothing has to wait for it

    // Walking
    void walkIn(float seconds);
    void joinBattle();       // the friend's soldier runs in and attacks once
    void StartFriendMove();  // the friend's soldier attacks once from its place
    bool MemFriendMove = false;

    // Hits and effects (hits.cpp)
    enum class Via { clip, missile, effect };
    void land(const std::string& token, Via via, Fighter* only = nullptr);  // lands a hit on all targets, or on one
    void Hit(const std::string& token) override { land(token, Via::clip); }
    void Missile(const std::string& token);
    void Effect(int id) override;
    void SetThroughAttackEffect();           // shows that a blow goes through it and hits the fighter behind it
    std::vector<Ref<Object>> MemMissileEfc;  // missiles in flight, and area effects that still have hits to land
    bool hasMissiles() const;

    // The effect of a passive skill that will make this fighter flinch; null when none plays.
    Ref<Object> flinchEffect;
    bool MemLastBuffHit() const { return bool(flinchEffect); }

    // Death and revival (death.cpp)
    void CheckDie();
    void showRevivalEffect();
    void reappear();
    Ref<Object> MemRevivalEfc, MemTombstone;

private:
    void awake() override;
    void update() override;
    bool play(AniState clip, float blend = 0);  // false: the figure has no such clip
    bool isPlaying(AniState clip) const { return MemAnimator && MemAnimator->clip() == nameOf(clip); }
    void SetState(AniState state);  // ignored while it is fallen or stunned
    void CheckEndAnimation();
    void fadeFlash();

    void startAction(bool far);
    void EndMoveTo();
    void StartAttack();
    void Dash(int frames);
    void Back(int frames);
    void EndLookTo() { returning = false; }
    void AttackBack(int frames);
    void EndFar();
    void updateAction();
    void endAction();

    void walk();
    void StartMoveTo();

    std::uint32_t hitEffectFor(std::uint32_t usual) const;
    void landOn(TargetInfo& slot, std::uint32_t usual);
    void colMissile(const std::string& token);
    void launch(const std::string& token, bool livingOnly);
    void sendMissile(Object& missile, std::uint32_t id, Object& from, CBattleChr& target);
    void EndMissile(Object& missile, std::uint32_t id, CBattleChr& target);
    void EndMissileEffect(Object& missile, std::uint32_t id);
    void EndMove(Object& missile, std::uint32_t id, CBattleChr& target);
    std::uint32_t missileFor(std::uint32_t usual) const;
    Object* makeEffect(std::uint32_t id, Object* on);
    void CasleEffect();
    void Sound(const std::string& token);
    void Voice(const std::string& token);

    void EndDieProc();
    void cancelAction();
    void dropLoot();

    enum class Phase { none, decided, moving, ending } phase = Phase::none;
    // The place that Dash() leads to: the target, the middle of the target's row, or FieldLayout::range().
    enum class eSkillPosType { Normal, Center, Range } MemSkillPosType{};
    bool dashing = false, returning = false, held = false;
    AniState MemNowAni = AniState::Idle, actionClip = AniState::Attack;  // the current clip, and that of the action
    Colour MemHitColor;
    float MemHitClrTime = 0;
    std::map<std::uint32_t, Ref<Object>> DebuffEfc;
    Ref<Object> victimMark;

    // Not called by the game's clips:
    void DashSkill(int slot);
    void GoMoveTo();
    void WarfareMoveTo();
    void FriendMoveTo();
    void showEffectOnTargets(int id);
    void FirstTargetEffect(int id);
    bool showEffectOn(CBattleChr& target, std::uint32_t id);
    void RandSound(const std::string& token);
};
