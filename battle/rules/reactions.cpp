#include "battle/rules/buffs.h"
#include "battle/rules/life.h"

namespace CBuffManager {
namespace {
using enum Common::eActivationCondition;
using Common::eTarget;

// Calls `f` for each effect of the fighter's passive skills that has this activation condition.
void eachHalf(const Fighter& owner, Common::eActivationCondition when, auto f) {
    for (auto& passive : owner.passives)
        for (int slot : {0, 1})
            if (const auto half = halfOf(*passive.row, slot); half.ActivationCondition == when) f(passive, half, slot);
}

std::string_view hitEffect(const Fighter::Passive& passive) { return passive.book ? passive.row->HitEffectName : ""; }

float share(float whole, int tenThousandths) { return whole * static_cast<float>(tenThousandths) / 10000; }

void EndDam_PassiveSkill(Field& field, const CPasSkillData& passive, Fighter& owner, const Fighter& hurt) {
    const bool foe = owner.team() != hurt.team();
    for (int slot : {0, 1}) {
        const auto half = halfOf(passive, slot);
        const bool low = (half.Target == eTarget::My || (half.Target == eTarget::Enemy && foe)) &&
                         owner.MemChrStatus.MemHp <= share(owner.MemChrStatus.MemMaxHp, half.ActivationNumber) &&
                         !std::ranges::count(owner.MemEndBuffList, passive.SkillCode, &BuffBase::MemID);
        if (half.ActivationCondition == EnemyDead ? foe && !hurt.alive() : half.ActivationCondition == HpLow && low)
            AddBuff(field, owner, owner, passive, slot);
    }
}

void EndHit_PassiveSkill(Field& field, const CPasSkillData& passive, Fighter& attacker, Fighter& target) {
    if (passive.ActivationCondition == TargetHpHeal) {
        for (auto* one : field.MemCharData)
            if (one->alive() && !one->MemBattleInfo.ReserveDead && one->team() == attacker.team())
                Rules::HealDamage(field, *one, share(one->MemChrStatus.MemMaxHp, passive.BuffValue));
    } else if (passive.ActivationCondition == NormalAtt && passive.Target == eTarget::Enemy) {
        if (passive.BuffCode == Buff::mark && target.buff(Buff::mark))
            dropBuff(target, target.buff(Buff::mark));
        else if (field.dice->succeeds(static_cast<float>(passive.InvokePercent)))
            AddBuff(field, target, attacker, passive, 0);
    }
}

// Passive skills of the target may give the attacker a debuff.
void EndCountBuff(Field& field, Fighter& attacker, Fighter& target) {
    eachHalf(target, ConterBuff, [&](auto& passive, auto& half, int slot) {
        if (half.Target == eTarget::Enemy && field.dice->succeeds(static_cast<float>(half.InvokePercent)))
            AddBuff(field, attacker, target, *passive.row, slot, hitEffect(passive), passive.book);
    });
}
}

void EndHealedBuff(Field& field, Fighter& healed) {
    eachHalf(healed, Healed,
             [&](auto& passive, auto&, int slot) { AddBuff(field, healed, healed, *passive.row, slot); });
}

void EndDamageBuff(Field& field, Fighter& hurt) {
    for (auto* one : field.MemCharData) {
        if (!one->alive() || !one->soldier()) continue;
        for (auto& passive : one->passives) EndDam_PassiveSkill(field, *passive.row, *one, hurt);
        for (auto& buff : one->MemBuffList)
            if (buff.MemID == Buff::feast && one->team() != hurt.team() && !hurt.alive())
                Rules::HealDamage(field, *one, share(one->MemChrStatus.MemMaxHp, buff.BuffValue[0]));
    }
}

void EndHitBuff(Field& field, Fighter& attacker, Fighter& target) {
    for (auto& passive : attacker.passives) EndHit_PassiveSkill(field, *passive.row, attacker, target);
    if (attacker.soldier()) EndCountBuff(field, attacker, target);
}

void EndAttackDamageBuff(Field& field, Fighter& attacker) {
    eachHalf(attacker, NormalAttDamage, [&](auto& passive, auto& half, int slot) {
        if (half.Target == eTarget::My) AddBuff(field, attacker, attacker, *passive.row, slot, hitEffect(passive));
    });
}

void AttackBuff(Field& field, Fighter& attacker, float damage) {
    for (auto& buff : attacker.MemBuffList)
        if (buff.MemID == Buff::drain && field.dice->succeeds(static_cast<float>(buff.BuffPercent)))
            Rules::HealDamage(field, attacker, share(damage, buff.BuffValue[0]));
}

Fighter* PenetrateSerID(Field& field, const Fighter& attacker, const Fighter& target) {
    auto* behind = target.soldier() && target.row() < 2
                       ? field.MemFormationID[target.team()][target.MemBattleInfo.FormationPos + 3]
                       : nullptr;
    for (auto& buff : attacker.MemBuffList)
        if (buff.MemID == Buff::pierce && field.dice->succeeds(attacker.MemBuffSt.SpearPer) && behind &&
            behind->MemPkID > 0)
            return behind;
    return nullptr;
}
}
