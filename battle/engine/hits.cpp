// How a fighter's action lands: hits, missiles, and the effects of its clips.
#include "app/sound_manager.h"
#include "battle/effects/field_layout.h"
#include "battle/effects/trigger_manager.h"
#include "battle/engine/battle_chr.h"
#include "battle/engine/battle_manager.h"
#include "battle/rules/actions.h"
#include "battle/rules/life.h"
#include "data/effect_data_manager.h"
#include "data/tables.h"
#include "engine/assets.h"
#include "engine/clock.h"
#include "engine/number.h"
#include "engine/tween.h"
#include "player/game_setting_mgr.h"

using Via = CBattleChr::Via;

namespace {
CEffectManager& effects() { return CEffectManager::GetInst(); }
const CEffectDataManager::EffectData* effectRow(std::uint32_t id) {
    return CEffectDataManager::GetInstance().MemEffectData.find(id);
}
const CEffectDataManager::MissileData* missileRow(std::uint32_t id) {
    return CEffectDataManager::GetInstance().MemEfcMissileData.find(id);
}
bool effectsOff() { return CGameSettingMgr::GetGameSettingValue(Common::eGameSettingType::eEffect) == 2; }

// Parses the argument of a clip's Hit or Missile event, such as "12,3,5": the id of the effect or missile, then
// direction, strength and optional duration of a camera shake.
struct Token {
    std::uint32_t effect = 0, direction = 0, strength = 0, time = 1;

    explicit Token(std::string_view text) {
        for (auto* number : {&effect, &direction, &strength, &time}) {
            const auto comma = std::min(text.find(','), text.size());
            *number = parseNumber<std::uint32_t>(text.substr(0, comma)).value_or(*number);
            text.remove_prefix(std::min(comma + 1, text.size()));
        }
    }
};

// Returns what to shake in a siege or a raid, where the camera has no group. Resets its place, so that shakes don't add
// up.
Object* cameraHolder() {
    auto* holder = director().MemCamChr ? director().MemCamChr->object().parent() : nullptr;
    if (holder && (holder = holder->parent())) holder->place(battle().isSiege() ? director().MemRootCamBase : vec3(0));
    return holder;
}

// Converts a world-space vector to the space of the object's parent.
vec3 toParentSpace(const Object& moved, vec3 vector) {
    return glm::inverse(moved.parent()->world()) * glm::vec4(vector, 0);
}

void shakeCamera(const Token& token, Via via, Object* closeUp) {
    static constexpr vec2 directions[] = {{0, 0.5},  {0.5, 0.25},   {1, 0},  {0.5, -0.25},
                                          {0, -0.5}, {-0.5, -0.25}, {-1, 0}, {-0.5, 0.25}};
    static constexpr float clipFactors[] = {0.2, 0.4, 0.6, 0.8, 1, 1.2, 1.4, 1.6, 1.8, 2},
                           otherFactors[] = {0.2, 0.2, 0.45, 0.45, 0.9, 0.9};
    constexpr float worldUnitsPerFactor = 0.2f;  // converts these amounts to world units; the view is two units high
    const auto factors = via == Via::clip ? std::span<const float>(clipFactors) : otherFactors;
    if (token.direction - 1 >= std::size(directions) || token.strength - 1 >= factors.size()) return;
    const vec3 amount(directions[token.direction - 1] * factors[token.strength - 1] * worldUnitsPerFactor, 0);
    if (FieldLayout::current().large()) {
        if (auto* holder = cameraHolder())
            tween(*holder).punch(toParentSpace(*holder, amount), static_cast<float>(token.time) * 0.5f);
        return;
    }
    // Here `time` is an index: the same factors serve as durations in seconds.
    const float seconds = factors[std::min<std::size_t>(token.time, factors.size() - 1)];
    tween(*director().MemCamGroup).punch(amount, seconds * 0.5f);
    if (auto* camera = closeUp && via == Via::clip ? closeUp->child("Camera01/Camera/Camera") : nullptr)
        tween(*camera).punch(amount, seconds);
}

void playMissileHitSound(std::uint32_t missile) {
    if (const auto* row = tables().GetMissileHitSound(missile)) FModManager::GetInst().PlaySoundEffect(row->SoundID);
}

// A raid's boss would hide effects that skills show behind an enemy. These are moved in front of it, but stay behind
// the skill's other effects.
void bringForward(Object& part) {
    constexpr int behindFoe = -2000, amongFoes = -1000;
    auto* panel = part.get<Panel>();
    if (panel && panel->order() > behindFoe && panel->order() < amongFoes) panel->order(panel->order() - amongFoes);
    for (auto& child : part.children()) bringForward(*child);
}

// How missiles fly, as numbered in their table.
enum MissilePath { straight = 1, arc, toWholeSide };

// Moves a missile in a straight line to a place in world space, at the speed from its table.
void flyStraight(Object& missile, const CEffectDataManager::MissileData& row, vec3 to, std::function<void()> arrived) {
    const float speed = FieldLayout::current().large() ? row.MemWarfareTime : row.MemTime;
    const float seconds = speed > 0 ? glm::distance(missile.worldPlace(), to) / speed : 0;
    aimAt(missile, to);
    tween(missile).move(glm::inverse(missile.parent()->world()) * glm::vec4(to, 1), seconds).then(std::move(arrived));
}

// The storm sling and the spear sling of a siege fire a single missile, at the first target.
bool shootsOnce(std::uint32_t code) { return (code >= 4041 && code <= 4045) || (code >= 3061 && code <= 3065); }

void playMeleeHitSound(const MercenaryBase& attacker) {
    if (const auto code = tables().GetHitSoundCode(attacker.MemEName, 0)) FModManager::GetInst().PlaySoundEffect(code);
}

// Added to an area effect: lands the attacker's hits at the events of the effect's clip. The action lasts at least
// until all hits have landed or that clip has ended.
class CBattleEffect : public IEffect {
public:
    explicit CBattleEffect(CBattleChr& attacker) : MemAttacker(&attacker) {}
    void Effect(int) override {}
    void Hit(const std::string& TokenID) override {
        if (MemAttacker) MemAttacker->land(TokenID, Via::effect);
    }

private:
    void awake() override {
        answers("Hit", &CBattleEffect::Hit);
        if ((MemAnimator = object().find<Animator>())) MemAnimator->set("Hits", Rules::hitCount(*MemAttacker));
        MemAttacker->MemMissileEfc.push_back(&object());
    }
    void update() override {
        if (!MemAttacker) return;
        const auto landed = [&](auto& slot) { return slot.HitCnt >= Rules::hitCount(*MemAttacker); };
        if (MemAnimator && MemAnimator->progress() < 1 && !std::ranges::all_of(MemAttacker->MemAtkInfo.Target, landed))
            return;
        std::erase_if(MemAttacker->MemMissileEfc, [&](auto& one) { return one.get() == &object(); });
        MemAttacker = {};
    }

    Ref<CBattleChr> MemAttacker;
    Ref<Animator> MemAnimator;
};

// Moves a missile along an arc around a point below the middle of its path. It is slowest at the top.
class MoveMissile : public Component {
public:
    MoveMissile(Object& from, Object& to, std::function<void()> arrived)
        : sunrise(&from), sunset(&to), EndMove(std::move(arrived)) {}

private:
    vec3 at(float part) const {
        const vec3 from = sunrise->worldPlace(), to = sunset->worldPlace(),
                   centre = (from + to) / 2.f - vec3(0, 2.3f, 0);
        const vec2 a = from - centre, b = to - centre;
        const float angle = glm::mix(std::atan2(a.y, a.x), std::atan2(b.y, b.x), part);
        return centre + vec3(std::cos(angle), std::sin(angle), 0) * glm::mix(glm::length(a), glm::length(b), part);
    }
    void update() override {
        MemFracComplete += 1.6f * Clock::dt() / std::max(object().worldPlace().y + 1, 0.5f);
        object().worldPlace(at(MemFracComplete));
        aimAt(object(), at(MemFracComplete + 0.01f));
        if (MemFracComplete >= 1) EndMove();
    }

    Ref<Object> sunrise, sunset;
    std::function<void()> EndMove;
    float MemFracComplete = 0;
};
}

// Hits

void CBattleChr::land(const std::string& text, Via via, Fighter* only) {
    auto& field = battle();
    auto& slots = MemAtkInfo.Target;
    if (!acting() || slots.empty()) return;
    const Token token(text);
    const auto dealsDamage = [&](const TargetInfo& slot) {
        return slot.Damage > 0 && !slot.Evasion && !Rules::targetsOwnSide(*this);
    };
    const bool shakes = dealsDamage(slots[0]);
    const bool playsSound = via == Via::clip && std::ranges::any_of(slots, dealsDamage);
    if (via == Via::clip) field.pace.Hit(*this);
    if (!MemFirstHit) {
        FieldLayout::current().DelTargeting();
        director().SetBattleMoveCamera(true);
        EndStopSkillAnimation();
    }
    for (auto& slot : slots) {
        if ((only && slot.ID != only) || slot.HitCnt >= Rules::hitCount(*this)) continue;
        if (dealsDamage(slot) && !currentSkill()) of(*slot.ID).flash("FFFFFF");
        landOn(slot, token.effect);
    }
    if (!currentSkill() && !only && slots.size() == 2) of(*slots[0].ID).SetThroughAttackEffect();
    if (shakes) shakeCamera(token, via, MemEfcAniCam.get());
    if (playsSound) playMeleeHitSound(*record);
    Rules::CheckAnnihilation(field, other(team()), slots[0].ID);
}

// Returns the effect to show for a hit. A skill's own effect has the skill's code as its id; it replaces the usual one
// if that is missing or attached to the same dummy.
std::uint32_t CBattleChr::hitEffectFor(std::uint32_t usual) const {
    const auto own = currentSkill() ? currentSkill()->row->Code : 0;
    const auto *row = effectRow(own), *other = effectRow(usual);
    return row && (!other || other->MemDummyName == row->MemDummyName) ? own : usual;
}

void CBattleChr::landOn(TargetInfo& slot, std::uint32_t usual) {
    auto& field = battle();
    auto& target = of(*slot.ID);
    const auto effect = hitEffectFor(usual);
    const auto* row = effectRow(effect);
    const bool alreadyShown = effect != usual && slot.HitCnt > 0;  // a skill's own effect is shown with the first hit
    if (currentSkill() && !slot.Evasion) target.flash(currentSkill()->row->HitColor);
    if (Rules::targetsOwnSide(*this)) {
        // A target that fell in an earlier wave was left behind there.
        if (!target.alive()) target.wrapper().place(vec3(0));
        if (row) showEffectOn(target, effect);
        if (&slot == &MemAtkInfo.Target[0] && !field.isSiege())
            director().BattleCameraEffect(*this, false, false, true);
        const bool byAttack = effectRow(usual);  // for clips that name an effect with the hit
        Rules::Target_19(field, *this, target, byAttack);
        ++slot.HitCnt;
        if (target.MemRevivalValue > 0) target.showRevivalEffect();
    } else if (currentSkill() ? Rules::Target_0(field, *this, slot) : Rules::ProcDamage(field, *this, slot)) {
        const bool area = row && row->MemDummyName.starts_with("Area_");
        if (area && !currentSkill())
            makeEffect(effect, &FieldLayout::current().area(target.team()));
        else if (auto* on = row && !alreadyShown ? target.findDummy(row->MemDummyName) : nullptr) {
            auto* made = makeEffect(effect, on);
            if (made && target.isRaidBoss()) bringForward(*made);
        }
    }
}

void CBattleChr::SetThroughAttackEffect() {
    const auto* effect = Assets::builtin<Object>("Effect/03. Common/jfx-normalAtt@through_attack");
    spawnEffect(effect, dummy("Dummy_R"), 5);
}

// Missiles

bool CBattleChr::hasMissiles() const {
    return std::ranges::any_of(MemMissileEfc, [](auto& one) { return bool(one); });
}

void CBattleChr::Missile(const std::string& token) { launch(token, false); }
void CBattleChr::colMissile(const std::string& token) { launch(token, true); }

// Returns the missile to show. A skill may have one of its own, with the skill's code as its id. It flies like the
// usual one.
std::uint32_t CBattleChr::missileFor(std::uint32_t usual) const {
    const auto own = currentSkill() ? currentSkill()->row->Code : 0;
    return missileRow(own) ? own : usual;
}

// Fires a missile at each target. Without a missile, the hit lands at once.
void CBattleChr::launch(const std::string& token, bool livingOnly) {
    const auto id = Token(token).effect, shown = missileFor(id);
    const auto* row = missileRow(id);
    if (!row)
        Log::error("Not Found effectID = {}: the table MissileData has no such missile, so its hits land at once", id);
    const bool flies = row && row->MemType >= straight && row->MemType <= toWholeSide;
    auto& from = row && findDummy(row->MemDummyName) ? dummy(row->MemDummyName) : dummy("Dummy_DAMAGE");
    std::erase_if(MemMissileEfc, [](auto& one) { return !one; });

    for (auto& slot : MemAtkInfo.Target) {
        if (!acting() || slot.bHit || (livingOnly && !slot.ID->alive())) continue;
        auto* missile = flies ? effects().CreateMissile(shown, &from) : nullptr;
        if (!missile) {
            land("0,0,0", Via::missile, slot.ID);
            continue;
        }
        MemMissileEfc.push_back(missile);
        slot.bHit = row->MemType == arc && shootsOnce(MemChrStatus.MemDataID);
        sendMissile(*missile, id, from, of(*slot.ID));
        if (slot.bHit || row->MemType == toWholeSide) return;
    }
}

// Lets a missile fly to its target, where its hits land.
void CBattleChr::sendMissile(Object& missile, std::uint32_t id, Object& from, CBattleChr& target) {
    const auto& row = *missileRow(id);
    auto& body = target.dummy("Dummy_DAMAGE");
    switch (row.MemType) {
        case straight:
            flyStraight(missile, row, body.worldPlace(),
                        [this, &missile, id, &target] { EndMissile(missile, id, target); });
            break;
        case arc:
            missile.add<MoveMissile>(from, body, [this, &missile, id, &target] { EndMove(missile, id, target); });
            break;
        case toWholeSide:
            flyStraight(missile, row, FieldLayout::current().area(target.team()).worldPlace() + row.MemEndPos,
                        [this, &missile, id] { EndMissileEffect(missile, id); });
            break;
    }
}

void CBattleChr::EndMissile(Object& missile, std::uint32_t id, CBattleChr& target) {
    land(fmt::format("{},3,1", missileRow(id)->MemHitEffect), Via::missile, &target);
    missile.destroy();
    if (!currentSkill() && MemAtkInfo.Target.size() > 1 && &target == MemAtkInfo.Target[0].ID)
        target.SetThroughAttackEffect();
    playMissileHitSound(id);
}

void CBattleChr::EndMissileEffect(Object& missile, std::uint32_t id) {
    missile.destroy();
    playMissileHitSound(id);
    auto* effect = makeEffect(hitEffectFor(missileRow(id)->MemHitEffect), &FieldLayout::current().area(other(team())));
    if (effect && !effect->children().empty())
        effect->children()[0]->add<CBattleEffect>(*this);
    else
        for (int i = Rules::hitCount(*this); i > 0; --i) land("0,0,0", Via::effect);
}

void CBattleChr::EndMove(Object& missile, std::uint32_t id, CBattleChr& target) {
    land(fmt::format("{},0,0", missileRow(id)->MemHitEffect), Via::missile, &target);
    missile.destroy();
    if (auto* shaken = FieldLayout::current().large() ? cameraHolder() : director().MemCamGroup.get())
        tween(*shaken).shake(toParentSpace(*shaken, vec3(0.05f)), 0.4f);
    playMissileHitSound(id);
}

// Effects

Object* CBattleChr::makeEffect(std::uint32_t id, Object* on) { return effects().Create(id, on, 0, team()); }

void CBattleChr::Effect(int id) {
    const auto* row = effectRow(id);
    if (effectsOff()) return;
    if (!row) return Log::error("Not effectID = {}: the table EffectData has no such effect", id);
    const auto& layout = FieldLayout::current();
    makeEffect(id, row->MemDummyName == "Area_Enemy"      ? &layout.area(other(team()))
                   : row->MemDummyName == "Area_Alliance" ? &layout.area(team())
                                                          : findDummy(row->MemDummyName));
}

// Not called by the game's clips

bool CBattleChr::showEffectOn(CBattleChr& target, std::uint32_t id) {
    const auto* row = effectRow(id);
    if (!row) {
        Log::error("TargetEffect Not Effect ID = {}: the table EffectData has no such effect", id);
        return false;
    }
    auto* on = target.findDummy(row->MemDummyName);
    if (!on) {
        Log::error("TargetEffect Not Dummy = {}: {} has no such object to which effect {} could be attached",
                   row->MemDummyName, target.object().name(), id);
        return false;
    }
    makeEffect(id, on);
    return true;
}

void CBattleChr::showEffectOnTargets(int id) {
    for (auto& slot : MemAtkInfo.Target)
        if (!effectsOff() && slot.ID->isSoldier()) showEffectOn(of(*slot.ID), id);
}

void CBattleChr::FirstTargetEffect(int id) {
    for (auto& slot : MemAtkInfo.Target)
        if (effectsOff() || (slot.ID->isSoldier() && showEffectOn(of(*slot.ID), id))) return;
}
