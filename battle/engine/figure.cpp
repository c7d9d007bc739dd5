// A fighter's model: its dummies, poses, flashes, buff effects and sounds.
#include <ranges>

#include "app/sound_manager.h"
#include "battle/effects/effect_manager.h"
#include "battle/engine/battle_chr.h"
#include "battle/engine/battle_manager.h"
#include "battle/engine/frame_battle.h"
#include "data/tables.h"
#include "engine/clock.h"
#include "engine/number.h"
#include "engine/random.h"
#include "engine/tween.h"

using enum AniState;

void CBattleChr::awake() {
    MemAnimator = object().find<Animator>();
    FindAll_Dummy(object());

    for (auto* name : {"StartAttack", "NearAttack"}) answers(name, &CBattleChr::StartAttack);
    answers("Dash", &CBattleChr::Dash);
    answers("Back", &CBattleChr::Back);
    for (auto* name : {"EndLookTo", "EndBack"}) answers(name, &CBattleChr::EndLookTo);
    for (auto* name : {"AttackBack", "SkillBack"}) answers(name, &CBattleChr::AttackBack);
    for (auto* name : {"EndFarAttack", "EndFarSkill"}) answers(name, &CBattleChr::EndFar);
    answers("Hit", &CBattleChr::Hit);
    answers("Missile", &CBattleChr::Missile);
    for (auto* name : {"colMissile", "rowMissile"}) answers(name, &CBattleChr::colMissile);
    answers("Effect", &CBattleChr::Effect);
    for (auto* name : {"CasleEffect", "CasleEffect2"}) answers(name, &CBattleChr::CasleEffect);
    answers("Sound", &CBattleChr::Sound);
    answers("Voice", &CBattleChr::Voice);

    // The game's clips don't call these.
    answers("DashSkill", &CBattleChr::DashSkill);
    answers("GoMoveTo", &CBattleChr::GoMoveTo);
    answers("WarfareMoveTo", &CBattleChr::WarfareMoveTo);
    answers("FriendMoveTo", &CBattleChr::FriendMoveTo);
    answers("SetState", &CBattleChr::SetState);
    answers("TargetEffect", &CBattleChr::showEffectOnTargets);
    answers("FirstTargetEffect", &CBattleChr::FirstTargetEffect);
    answers("RandSound", &CBattleChr::RandSound);
}

void CBattleChr::update() {
    CheckEndAnimation();
    updateAction();
    CheckDie();
    fadeFlash();
}

void CBattleChr::FindAll_Dummy(Object& root) {
    for (auto& child : root.children()) {
        if (child->name().starts_with("Dummy_")) MemDummylst[child->name()] = child.get();
        FindAll_Dummy(*child);
    }
}

Object* CBattleChr::findDummy(std::string_view name) const {
    const auto found = MemDummylst.find(name);
    return found == MemDummylst.end() ? nullptr : found->second.get();
}

Object& CBattleChr::dummy(std::string_view name) const {
    auto* found = findDummy(name);
    return found ? *found : object();
}

// Poses

bool CBattleChr::play(AniState clip, float blend) {
    if (!MemAnimator) return false;
    MemAnimator->set("State", static_cast<int>(clip == Tired ? Tired_Lock : clip));
    MemAnimator->play(nameOf(clip), blend);
    MemNowAni = clip;
    return MemAnimator->has(nameOf(clip));
}

void CBattleChr::SetState(AniState state) {
    if (!fallen() && MemState != Tired) MemState = state;
}

void CBattleChr::SetAnimationState(AniState state) {
    const bool isBuilding = !isSoldier() && MemBattleInfo.TypeBattleObj != Common::eTypeBattleObj::Weapon;
    if (isBuilding || (fallen() && state != Die)) return;
    switch (state) {
        case Miss:
            if (isRaidBoss() || MemState == Tired) return;
            [[fallthrough]];
        case Damage:
            if (held) return;
            MemState = state;
            break;
        case Tired:
            if (MemNowAni == Tired || MemNowAni == Damage) return;  // the flinch ends first
            MemState = Tired;
            break;
        case Die: hold(false); break;
        default: break;
    }
    play(state, state == Tired ? 0.1f : 0);
}

void CBattleChr::hold(bool still) {
    if (std::exchange(held, still) == still || !MemAnimator) return;
    if (still) {
        play(Idle);
        SetState(Idle);
    }
    MemAnimator->speed(still ? 0 : 1);
}

void CBattleChr::CheckEndAnimation() {
    if (MemNowAni != Die && MemNowAni != Damage && MemNowAni != Miss && MemNowAni != AniState::Back &&
        MemNowAni != Appear)
        return;
    if (isPlaying(MemNowAni) && MemAnimator->progress() < 0.97f) return;
    const auto ended = std::exchange(MemNowAni, Idle);
    if (ended == Die) return EndDieProc();
    play(Idle);
    SetState(Idle);
    if (auto* frame = IFrameBattle::current(); frame && ended == Appear)
        frame->MemLoadLv = Common::eBattleProc::DUN_TALK;
}

bool CBattleChr::isIdle() const {
    const bool flinches = MemNowAni == Damage || MemNowAni == Miss;
    const bool aboutToFall = !alive() && !fallen() && isSoldier();
    return MemEndAtkAni() && !MemFriendMove && !(object().visible() && (flinches || aboutToFall));
}

void CBattleChr::highlight() {
    spawnEffect("cfx-common-turn", object(), 2);
    FModManager::GetInst().PlaySoundUI(7211);
    tween(object()).scale(vec3(CBattleManager::MemCharSize), 0.1f).real();
}

void CBattleChr::endHighlight() { tween(object()).scale(vec3(1), 0.2f); }

Object* CBattleChr::pointAt(std::string_view pointer) {
    auto* made = spawnEffect(pointer, object());
    // Visible above large figures
    if (made) made->scale(isRaidBoss() ? vec3(2.5f) : glm::max(dummy("Dummy_R").parent()->scale(), vec3(1)));
    return made;
}

void CBattleChr::removeMarkers() {
    for (auto* marker : {&ActionEffect, &TargetEffect})
        if (*marker) (*marker)->destroy();
}

// Colours

void CBattleChr::ChildSpriteColor(Colour colour) {
    if (auto* body = object().child("Figure/Body"))
        if (auto* art = body->find<Picture>()) art->tint(colour);
}

void CBattleChr::flash(std::string_view colour) {
    std::uint32_t rgb = 0;
    const auto [end, fault] = std::from_chars(colour.begin(), colour.end(), rgb, 16);
    if (fault != std::errc() || colour.size() != 6) return;
    MemHitColor = Colour::hex(rgb);
    MemHitClrTime = 2;
}

// A flash lasts for a fifth of a second, and fades out within another.
void CBattleChr::fadeFlash() {
    if (MemHitClrTime <= 0) return;
    MemHitClrTime -= 5 * Clock::dt();
    const float strength = std::clamp(MemHitClrTime, 0.f, 1.f);
    const auto part = [strength](int value) {
        return static_cast<std::uint8_t>(255 - static_cast<float>(255 - value) * strength);
    };
    ChildSpriteColor({part(MemHitColor.r), part(MemHitColor.g), part(MemHitColor.b)});
    const float maxFlash = isRaidBoss() ? 0.4f : 1;  // weaker on a raid's boss, which is as large as a dozen others
    if (auto* body = object().child("Figure/Body"))
        if (auto* puppet = body->find<Puppet>()) puppet->flash = MemHitColor == Colour{} ? strength * maxFlash : 0;
}

void CBattleChr::showBuffEffects(bool shown) {
    const auto& shared = battle().MemGuildBattle;
    // The shared frost freezes nobody, so it has no effect to show.
    const bool hasSharedBuff = shared.MemID && shared.MemID != Buff::frost && team() == Common::Ally;
    shown = shown && !fallen();
    std::erase_if(DebuffEfc, [&](auto& effect) {
        if (shown && (buff(effect.first) || (hasSharedBuff && effect.first == shared.MemID))) return false;
        if (effect.second) effect.second->destroy();
        return true;
    });
    const auto showEffect = [&](std::uint32_t id) {
        if (!shown || !DebuffEfc.try_emplace(id).second) return;
        const auto* row = tables().GetBuffBaseData(id);
        if (row && row->EffectType == Common::eBuffEffectType::eLoop)
            DebuffEfc[id] = spawnEffect(CEffectManager::GetInst().findBuffEffect(row->EffectName, team()),
                                        dummy(row->CreatePostion));
    };
    for (auto& one : MemBuffList) showEffect(one.MemID);
    if (hasSharedBuff) showEffect(shared.MemID);

    const bool marked = shown && isNextVictim;
    if (marked && !victimMark)
        victimMark = spawnEffect(CEffectManager::GetInst().findBuffEffect("next_victim", team()), dummy("Dummy_R"));
    if (!marked && victimMark) victimMark->destroy();
}

// Sounds. Clips pass an id and a volume that is ignored, "8008,0", or several ids to choose from, "8008_8009,0".

namespace {
void playOneOf(std::string_view token, bool choice) {
    if (token.find(',') == token.npos) return;
    std::vector<std::string_view> codes;
    for (const auto code : std::views::split(token.substr(0, token.find(',')), choice ? '_' : ','))
        codes.emplace_back(code.begin(), code.end());
    if (codes.empty()) return;
    const auto chosen = choice ? codes[Random::integer(0, static_cast<int>(codes.size()))] : codes[0];
    if (const auto code = parseNumber<std::uint32_t>(chosen)) FModManager::GetInst().PlaySoundEffect(*code);
}
}

void CBattleChr::Sound(const std::string& token) { playOneOf(token, false); }
void CBattleChr::Voice(const std::string& token) {
    if (!MemSilent) Sound(token);
}
void CBattleChr::CasleEffect() { FModManager::GetInst().PlaySoundEffect(1006); }  // a blast

// Not called by the game's clips

void CBattleChr::RandSound(const std::string& token) { playOneOf(token, true); }
