#include "battle/rules/actions.h"
#include "battle/rules/formulas.h"
#include "battle/rules/plans.h"
#include "data/tables.h"

namespace Rules {
namespace {
using Common::eEffectState;
using Common::eMapType;

constexpr int weakPointText = 3993;
constexpr float deadlyDamage = 9999998;

float tenThousandths(auto value) { return static_cast<float>(value) / 10000; }

float criticalRate(const Fighter& actor) {
    return actor.MemBuffSt.CriDam + static_cast<float>(actor.record->MemCritical);
}

bool rollCritical(Field& field, const Fighter& actor) {
    return field.dice->succeeds(actor.MemBuffSt.Cri + static_cast<float>(actor.record->MemCriticalPercent));
}

// Returns whether the target evades. `part` is the share of its evasion that counts: 1 against attacks, 0.3 against
// skills.
bool Evasion(Field& field, const Fighter& actor, const Fighter& target, float part) {
    if (!actor.isSoldier() || !target.isSoldier() || !target.canAct() || field.MemIntroBattle || field.firstBattle)
        return false;
    const float accuracy = static_cast<float>(actor.record->MemHit) * actor.MemBuffSt.AccPer + actor.MemBuffSt.Acc;
    const float evasion =
        static_cast<float>(target.record->MemEvasion) * target.MemBuffSt.FleePer + target.MemBuffSt.Flee;
    return accuracy - part * evasion < field.dice->real(1, 10000);
}

float damage(const Fighter& actor, const Fighter& target, float power, float defence, float pierced) {
    const auto &own = actor.MemBuffSt, &their = target.MemBuffSt;
    return CFunctionDamage::Attack({.Atk = actor.baseAttack + own.Atk,
                                    .AtkPer = own.AtkPer,
                                    .HarmDam = own.IncreasedDam,
                                    .skillDam = power,
                                    .Def = defence,
                                    .CriDam = actor.MemCriDam,
                                    .Weak = actor.MemWeakDam,
                                    .FormAtk = own.AtkFormtPer,
                                    .FormDef = their.DefFormtPer,
                                    .defPierce = pierced,
                                    .receivedDama = their.ReceivedDama});
}

float applyBlocking(const Fighter& actor, const Fighter& target, float damage) {
    return damage - damage * (actor.isMelee() ? target.MemBuffSt.nearDefPer : target.MemBuffSt.farDefPer);
}

// Applies the damage rate of sieges, guild battles and the arena. The arena's is for attacks only.
float applyModeRate(const Field& field, const Fighter& actor, float damage) {
    const int text = field.isSiege()                                      ? BattleText::siegeDamage
                     : field.is(eMapType::Guild)                          ? BattleText::guildDamage
                     : field.is(eMapType::Arena) && !actor.currentSkill() ? BattleText::arenaDamage
                                                                          : 0;
    return text ? damage * static_cast<float>(BattleText::value(text + actor.team())) / 100 : damage;
}

// Returns the damage that a passive skill adds to an attack: against burning or marked targets, or as a deadly blow.
float extraDamageBy(Field& field, const CPasSkillData& passive, const Fighter& actor, const Fighter& target) {
    using enum Common::eActivationCondition;
    constexpr int scorch = 134, deathBlow = 139;
    if (passive.Target != Common::eTarget::Enemy) return 0;
    const auto extraAgainst = [&](const BuffBase* buff) {
        return buff ? actor.baseAttack * tenThousandths(buff->BuffValue[0]) : 0;
    };
    if (passive.ActivationCondition == NormalAtt && passive.BuffCode == Buff::mark)
        return extraAgainst(target.buff(Buff::mark));
    if (passive.ActivationCondition != NormalAddAtt || !field.dice->succeeds(static_cast<float>(passive.InvokePercent)))
        return 0;
    if (passive.BuffCode == scorch) return extraAgainst(target.buff(Buff::burns));
    const auto kind = target.record->MemSoldierType;
    const bool canBeKilled =
        target.isSoldier() && kind != eMercenaryBattleType::eSiege && kind != eMercenaryBattleType::eWorldBoss;
    return passive.BuffCode == deathBlow && canBeKilled ? deadlyDamage : 0;
}

float extraDamage(Field& field, const Fighter& actor, const Fighter& target) {
    for (auto& passive : actor.passives)
        if (const float extra = extraDamageBy(field, *passive.row, actor, target); extra != 0) return extra;
    return 0;
}

// Adds the damage to the target's MemReserveDamage, and notes whether it will die.
void reserveDamage(TargetInfo& slot) {
    auto& status = slot.ID->MemChrStatus;
    status.MemReserveDamage += slot.reserved = slot.Damage;
    slot.ID->MemBattleInfo.ReserveDead = status.MemHp + slot.ID->MemBuffSt.Shield - status.MemReserveDamage <= 0;
}

void beginAction(Fighter& actor, int skillSlot, Common::eAttackPage page) {
    actor.MemAtkInfo.Target.clear();
    actor.skillSlot = skillSlot;
    actor.MemBattleInfo.AttackPage = page;
    actor.MemFirstHit = actor.MemLastHit = false;
}

TargetInfo& addTarget(Fighter& actor, Fighter& target) {
    target.MemAtkInfo.AttackPk = actor.MemPkID;
    return actor.MemAtkInfo.Target.emplace_back(TargetInfo{.ID = &target});
}

void showWeakPoint(Field& field, Fighter& actor) {
    if (actor.MemWeakDam > Fighter::normalRate)
        field.show->name(actor, GetString(weakPointText), Show::Name::weakPoint);
}

void decideAttack(Field& field, Fighter& actor, Fighter& target) {
    auto& slot = addTarget(actor, target);
    auto& their = target.MemBuffSt;
    const bool critical = actor.isSoldier() && target.isSoldier() && rollCritical(field, actor);
    slot.Evasion = Evasion(field, actor, target, 1);
    actor.MemState = critical ? AniState::Critical : AniState::Attack;
    actor.MemCriDam = critical ? criticalRate(actor) : Fighter::normalRate;

    const float defence = their.DefPer * (their.Def + target.MemChrStatus.MemDef);
    slot.Damage = applyModeRate(field, actor,
                                applyBlocking(actor, target, damage(actor, target, Fighter::normalRate, defence, 1)));
    if (const float extra = extraDamage(field, actor, target); extra == deadlyDamage) {
        slot.Damage = deadlyDamage;
        actor.MemCriDam = Fighter::normalRate;
    } else
        slot.Damage += extra;
    slot.critical = actor.critical();

    if (their.Immune)
        slot.Damage = 0;
    else if (their.ImmuneAtkNum > 0) {
        slot.Damage = 0;
        --their.ImmuneAtkNum;
    }
    if (!slot.Evasion) reserveDamage(slot);
}

void applyImmunity(const Fighter& caster, const CActSkillData& skill, TargetInfo& slot) {
    auto& their = slot.ID->MemBuffSt;
    if (isImmune(*slot.ID, skill)) slot.Damage = 0;
    if (slot.Damage <= 0 || slot.ID->team() == caster.team()) return;
    if (hitsAllEnemies(skill) && their.ImmuneALLAtkNum > 0) {
        slot.Damage = 0;
        --their.ImmuneALLAtkNum;
    } else if (their.ImmuneAtkNum > 0) {
        slot.Damage = 0;
        --their.ImmuneAtkNum;
    }
}

void decideSkill(Field& field, Fighter& caster, Fighter& target) {
    const auto& skill = *caster.currentSkill()->row;
    const auto& strength = *caster.currentSkill()->strength;
    auto& slot = addTarget(caster, target);
    caster.MemCriDam = rollCritical(field, caster) ? criticalRate(caster) : Fighter::normalRate;
    if (const auto* buff = tables().GetBuffBaseData(strength.BuffBase1);
        buff && buff->BuffType == Common::eBuffType::buff)
        caster.MemCriDam = Fighter::normalRate + 1;  // skills that give a buff are shown like critical hits
    slot.Evasion = Evasion(field, caster, target, 0.3f);

    const auto coefficient2 = static_cast<float>(strength.Coefficient2);
    float defence = (target.baseDefence + target.MemBuffSt.Def) * target.MemBuffSt.DefPer, pierced = 1, extra = 0;
    switch (strength.EffectState2) {
        case eEffectState::Defpierce: defence -= coefficient2; break;
        case eEffectState::Defpierce2: pierced = tenThousandths(coefficient2); break;
        case eEffectState::HpPercent:
            extra = std::min(target.MemChrStatus.MemMaxHp * tenThousandths(coefficient2), 2000.f);
            break;
        case eEffectState::Critical: caster.MemCriDam = criticalRate(caster); break;
        case eEffectState::CoolUp:
            for (auto& coolDown : target.MemCoolDownTime)
                coolDown.MemSkill = std::max(coolDown.MemSkill, 0.f) + coefficient2;
            break;
        case eEffectState::CoolDown:
            for (auto& coolDown : target.MemCoolDownTime)
                coolDown.MemSkill = std::max(coolDown.MemSkill - coefficient2, 0.f);
            break;
        default: break;
    }
    slot.critical = caster.critical();
    if (!strength.BaseEffect && !strength.Coefficient1 && !strength.Coefficient2 && target.team() != caster.team()) {
        slot.Damage = TargetInfo::noDamage;
        return;
    }
    const float raw = damage(caster, target, static_cast<float>(strength.Coefficient1), defence, pierced) + extra;
    slot.Damage = applyModeRate(field, caster, applyBlocking(caster, target, raw));
    applyImmunity(caster, skill, slot);
    if (!slot.Evasion && !isHelpful(skill)) reserveDamage(slot);
}
}

bool Attack(Field& field, Fighter& actor, Common::eAttackPage page) {
    if (actor.MemTargeting[0].Target.empty()) return false;
    beginAction(actor, -1, page);
    showWeakPoint(field, actor);
    for (auto* target : actor.MemTargeting[0].Target) decideAttack(field, actor, *target);
    return true;
}

void SkillTarget(Field& field, Fighter& caster, int slot) {
    using enum AniState;
    const auto& skill = *caster.skills[slot].row;
    beginAction(caster, slot, Common::eAttackPage::Skill);
    caster.MemState = std::array{Skill01, Skill02, Skill03, Skill04}[slot];
    if (!isHelpful(skill)) showWeakPoint(field, caster);
    for (auto* target : caster.MemTargeting[slot + 1].Target) decideSkill(field, caster, *target);
    const auto turns = static_cast<float>(skill.SkillCooldownTime);
    caster.MemCoolDownTime[slot] = {turns, turns};
    caster.MemReserveSkill = -1;
}

void updateRage(Field& field, Fighter& boss) {
    const auto* row = tables().MemBossRageData.find(static_cast<std::int32_t>(boss.MemChrStatus.MemDataID));
    if (!row) return;
    const int gain = std::array{row->Skill1, row->Skill2, row->Skill3, row->Skill4}[boss.skillSlot];
    field.MemRaidGauge = std::clamp(field.MemRaidGauge + gain, 0, 100);
    if (boss.skillSlot == 3)
        boss.MemBuffList.push_back({.MemID = static_cast<std::uint32_t>(row->BuffCode),
                                    .bActSkll = false,
                                    .MemCasterPK = boss.MemPkID,
                                    .MemTurn = row->Turn + 1,
                                    .BuffValue = {row->DefenceDown, 0},
                                    .BuffPercent = 10000,
                                    .ActivationNumber = 10000});
}
}
