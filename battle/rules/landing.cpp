#include "battle/rules/actions.h"
#include "battle/rules/buffs.h"
#include "battle/rules/formulas.h"
#include "battle/rules/life.h"
#include "battle/rules/plans.h"
#include "battle/rules/turn_order.h"

namespace Rules {
namespace {
using namespace CBuffManager;
using Employ = Common::eSkillEnployCondition;

// A shield absorbs damage first. The number shown includes what it absorbed.
void Damege(Field& field, Fighter& target, float damage, bool critical) {
    auto& shield = target.MemBuffSt.Shield;
    const auto kind = shield > 0               ? Show::Number::shield
                      : critical && damage > 0 ? Show::Number::critical
                                               : Show::Number::damage;
    const float taken = std::clamp(damage, 0.f, std::max(shield, 0.f));
    if (shield > 0 && (shield -= taken) <= 0) {
        target.MemBuffSt.MaxShield = 0;
        dropBuff(target, target.buff(Buff::shields));
    }
    field.show->number(target, kind, damage, 0);
    wound(field, target, damage - taken);
}

void endShock(Field& field, Fighter& target) {
    if (!target.MemBuffSt.ActionShock || !target.buff(Buff::shock)) return;
    dropBuff(target, target.buff(Buff::shock));
    unlock(field, target, Buff::shock);
}

enum class HitResult { evaded, landed, last };

HitResult land(Field& field, Fighter& actor, TargetInfo& slot) {
    auto& target = *slot.ID;
    const int count = slot.bHit ? 1 : hitCount(actor);
    const bool last = ++slot.HitCnt >= count;
    actor.MemFirstHit = true;
    actor.MemLastHit |= last;
    if (slot.Evasion) {
        if (target.canBeTargeted()) {
            field.show->pose(target, AniState::Miss);
            field.show->number(target, Show::Number::evaded, 0, 0);
        }
        slot.Evasion = !last;
        return HitResult::evaded;
    }

    field.show->pose(target, AniState::Damage);
    if (slot.Damage != TargetInfo::noDamage) {
        const auto n = static_cast<float>(count);
        const float share = last ? slot.Damage - slot.Damage / n * (n - 1) : slot.Damage / n;
        const float released = last ? slot.reserved : std::min(share, slot.reserved);
        slot.reserved -= released;
        target.MemChrStatus.MemReserveDamage -= released;
        Damege(field, target, share, slot.critical);
    }
    if (!last) return HitResult::landed;
    actor.MemChrStatus.MemMaxDamage += slot.Damage;
    ++actor.MemChrStatus.MemMaxDamCnt;
    return HitResult::last;
}

void endUsedCharges(Fighter& target) {
    if (target.MemBuffSt.ImmuneAtkNum == 0) RemoveBuff(target, target.buff(Buff::immunityCharges));
    if (target.MemBuffSt.ImmuneALLAtkNum == 0) RemoveBuff(target, target.buff(Buff::wideImmunityCharges));
}

float revivalBase(const Fighter& caster, bool byAttack) {
    if (byAttack) return caster.MemChrStatus.MemAtk + caster.MemBuffSt.Atk;
    switch (caster.currentSkill()->strength->EffectState1) {
        case Common::eEffectState::Hp: return caster.MemChrStatus.MemMaxHp;
        case Common::eEffectState::Def: return caster.baseDefence + caster.MemBuffSt.Def;
        case Common::eEffectState::Att: return caster.baseAttack + caster.MemBuffSt.Atk;
        default: return 0;
    }
}

bool canCounterAttack(const Fighter& one) {
    return one.isSoldier() && one.alive() && !one.fallen() && !one.MemBattleInfo.ReserveDead &&
           one.MemState != AniState::Tired && one.canAct() && one.MemBuffSt.NormalAtk &&
           (one.MemBuffSt.NearAtk || !one.isMelee());
}

void CountAtk(Field& field, Fighter& actor) {
    if (!actor.isSoldier() || actor.MemBattleInfo.AttackPage == Common::eAttackPage::Count ||
        actor.MemBuffSt.NotCounterATK || field.firstBattle || field.is(Common::eMapType::Raid))
        return;
    auto& candidates = field.MemCounterAtkList;
    for (auto& slot : actor.MemAtkInfo.Target)
        if (slot.ID->team() != actor.team() && canCounterAttack(*slot.ID) &&
            std::ranges::find(candidates, slot.ID) == candidates.end()) {
            candidates.push_back(slot.ID);
            slot.ID->MemBattleInfo.counterID = actor.MemPkID;
        }
}
}

bool targetsOwnSide(const Fighter& actor) {
    return actor.currentSkill() && targetsOwnSide(actor.currentSkill()->row->TargetCondition);
}

int hitCount(const Fighter& actor) {
    if (targetsOwnSide(actor)) return 1;  // each hit would repeat the whole skill
    const int action = !actor.currentSkill() ? actor.critical() : actor.skillSlot == 1 ? 3 : 2;
    return std::max(actor.record->MemHitCounter[action], 1);
}

bool ProcDamage(Field& field, Fighter& actor, TargetInfo& slot) {
    auto& target = *slot.ID;
    endShock(field, target);
    const auto result = land(field, actor, slot);
    if (result != HitResult::last) return result == HitResult::landed;
    if (slot.Damage > 0) {
        EndAttackDamageBuff(field, actor);
        EndHitBuff(field, actor, target);
        EndDamageBuff(field, target);
        AttackBuff(field, actor, slot.Damage);
    }
    endUsedCharges(target);
    return true;
}

bool Target_0(Field& field, Fighter& caster, TargetInfo& slot) {
    auto& target = *slot.ID;
    const auto& skill = *caster.currentSkill();
    endShock(field, target);
    if (skill.row->SkillEmployCondition == Employ::BuffDispel) CleanBuff(target);
    const auto result = land(field, caster, slot);
    if (result != HitResult::last) return result == HitResult::landed;
    if (slot.Damage > 0) {
        AddBuff(field, target, caster, skill);
        if (skill.strength->EffectState2 == Common::eEffectState::Damage)
            HealDamage(field, caster, slot.Damage * static_cast<float>(skill.strength->Coefficient2) / 10000);
        EndAttackDamageBuff(field, caster);
        EndDamageBuff(field, target);
    }
    endUsedCharges(target);
    return true;
}

void Target_19(Field& field, Fighter& caster, Fighter& target, bool byAttack) {
    const auto& skill = *caster.currentSkill();
    const int power = skill.strength->Coefficient1;
    switch (skill.row->SkillEmployCondition) {
        case Employ::None: AddBuff(field, target, caster, skill); break;
        case Employ::Resurrection:
            target.MemRevivalAtk = revivalBase(caster, byAttack);
            target.MemRevivalValue = power;
            break;
        case Employ::Heal:
            HealDamage(field, target,
                       CFunctionDamage::SkillHeal(caster.baseAttack + caster.MemBuffSt.Atk, static_cast<float>(power),
                                                  caster.MemBuffSt.Heal, target.MemBuffSt.Healed));
            EndHealedBuff(field, target);
            AddBuff(field, target, caster, skill);
            break;
        case Employ::DebuffDispel: CleanDeBuff(field, target); break;
        case Employ::BuffDispel: break;
    }
    caster.MemFirstHit = caster.MemLastHit = true;
}

void endAction(Field& field, Fighter& actor) {
    actor.MemFirstHit = actor.MemLastHit = true;
    for (auto& slot : actor.MemAtkInfo.Target) {
        auto& target = *slot.ID;
        // Removes only what this action has reserved: other weapons of the same volley may still hit the target.
        auto& pending = target.MemChrStatus.MemReserveDamage;
        pending = std::max(pending - std::exchange(slot.reserved, 0), 0.f);
        if (target.alive())
            target.MemBattleInfo.ReserveDead = target.MemChrStatus.MemHp + target.MemBuffSt.Shield <= pending;
    }
    CountAtk(field, actor);
    actor.skillSlot = -1;
    for (auto& plan : actor.MemTargeting) plan.Target.clear();
}

Fighter* rollCounterAttack(Field& field) {
    auto candidates = std::exchange(field.MemCounterAtkList, {});
    std::ranges::stable_sort(candidates, CTurnManager::BattleSpdSort);
    for (double rank = 1; auto* one : candidates) {
        const float value =
            one->MemBuffSt.CounterPer * static_cast<float>(one->record->MemCountAttack) + one->MemBuffSt.Counter;
        if (BattleText::value(BattleText::counterChance, {rank++, value}) >= field.dice->real(1, 10000)) return one;
    }
    return nullptr;
}

bool planCounterAttack(Field& field, Fighter& winner) {
    auto* attacker = field.find(winner.MemBattleInfo.counterID);
    if (!canCounterAttack(winner) || !attacker || attacker->MemBattleInfo.ReserveDead) return false;
    auto& plan = winner.MemTargeting[0] = {.Target = {attacker}};
    plan.Select[attacker->MemBattleInfo.FormationPos] = 1;
    winner.MemWeakDam = Fighter::normalRate;
    return true;
}
}
