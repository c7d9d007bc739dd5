#include "battle/rules/buffs.h"
#include "battle/rules/life.h"

namespace CBuffManager {
namespace {
using enum Common::eActivationCondition;
using Common::eTarget;

// Calls `f` for each effect of the fighter's passive skills that has this activation condition.
void forEachEffect(const Fighter& owner, Common::eActivationCondition condition, auto f) {
    for (auto& passive : owner.passives)
        for (int slot : {0, 1})
            if (const auto effect = effectOf(*passive.row, slot); effect.ActivationCondition == condition)
                f(passive, effect, slot);
}

std::string_view hitEffect(const Fighter::Passive& passive) {
    return passive.fromBook ? passive.row->HitEffectName : "";
}

float share(float total, int tenThousandths) { return total * static_cast<float>(tenThousandths) / 10000; }

void EndDam_PassiveSkill(Field& field, const CPasSkillData& passive, Fighter& owner, const Fighter& victim) {
    const bool isEnemy = owner.team() != victim.team();
    for (int slot : {0, 1}) {
        const auto effect = effectOf(passive, slot);
        const bool low = (effect.Target == eTarget::My || (effect.Target == eTarget::Enemy && isEnemy)) &&
                         owner.MemChrStatus.MemHp <= share(owner.MemChrStatus.MemMaxHp, effect.ActivationNumber) &&
                         !std::ranges::count(owner.MemEndBuffList, passive.SkillCode, &BuffBase::MemID);
        if (effect.ActivationCondition == EnemyDead ? isEnemy && !victim.alive()
                                                    : effect.ActivationCondition == HpLow && low)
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
    forEachEffect(target, ConterBuff, [&](auto& passive, auto& effect, int slot) {
        if (effect.Target == eTarget::Enemy && field.dice->succeeds(static_cast<float>(effect.InvokePercent)))
            AddBuff(field, attacker, target, *passive.row, slot, hitEffect(passive), passive.fromBook);
    });
}
}

void EndHealedBuff(Field& field, Fighter& healed) {
    forEachEffect(healed, Healed,
                  [&](auto& passive, auto&, int slot) { AddBuff(field, healed, healed, *passive.row, slot); });
}

void EndDamageBuff(Field& field, Fighter& victim) {
    for (auto* one : field.MemCharData) {
        if (!one->alive() || !one->isSoldier()) continue;
        for (auto& passive : one->passives) EndDam_PassiveSkill(field, *passive.row, *one, victim);
        for (auto& buff : one->MemBuffList)
            if (buff.MemID == Buff::healOnEnemyDeath && one->team() != victim.team() && !victim.alive())
                Rules::HealDamage(field, *one, share(one->MemChrStatus.MemMaxHp, buff.BuffValue[0]));
    }
}

void EndHitBuff(Field& field, Fighter& attacker, Fighter& target) {
    for (auto& passive : attacker.passives) EndHit_PassiveSkill(field, *passive.row, attacker, target);
    if (attacker.isSoldier()) EndCountBuff(field, attacker, target);
}

void EndAttackDamageBuff(Field& field, Fighter& attacker) {
    forEachEffect(attacker, NormalAttDamage, [&](auto& passive, auto& effect, int slot) {
        if (effect.Target == eTarget::My) AddBuff(field, attacker, attacker, *passive.row, slot, hitEffect(passive));
    });
}

void AttackBuff(Field& field, Fighter& attacker, float damage) {
    for (auto& buff : attacker.MemBuffList)
        if (buff.MemID == Buff::lifeSteal && field.dice->succeeds(static_cast<float>(buff.BuffPercent)))
            Rules::HealDamage(field, attacker, share(damage, buff.BuffValue[0]));
}

Fighter* PenetrateSerID(Field& field, const Fighter& attacker, const Fighter& target) {
    auto* behind = target.isSoldier() && target.row() < 2
                       ? field.MemFormationID[target.team()][target.MemBattleInfo.FormationPos + 3]
                       : nullptr;
    for (auto& buff : attacker.MemBuffList)
        if (buff.MemID == Buff::pierce && field.dice->succeeds(attacker.MemBuffSt.SpearPer) && behind &&
            behind->MemPkID > 0)
            return behind;
    return nullptr;
}
}
