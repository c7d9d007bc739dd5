#include "battle/rules/buffs.h"

#include "battle/rules/buff_kinds.h"
#include "battle/rules/formulas.h"
#include "battle/rules/life.h"
#include "data/tables.h"
#include "engine/log.h"

namespace CBuffManager {
namespace {
using Tick = BuffKind::Tick;
using Pose = BuffKind::Pose;

const CBuffBase* rowOf(std::uint32_t id) { return tables().GetBuffBaseData(id); }

// One of a skill's two buffs, about to be applied.
struct PendingBuff {
    BuffBase buff;
    int chance = 10000;  // in ten-thousandths; counts only for buffs that can be resisted
    int limit = 0;       // how often it can be applied in a battle; 0: any number
    std::string_view effect = "";
    bool isReaction = false;
};

bool takesEffect(Field& field, const Fighter& target, const PendingBuff& pending) {
    const auto id = pending.buff.MemID;
    if (const auto resistance = BuffKind::of(id).resistance) {
        const float resisted = static_cast<float>(target.record->MemResistance) + target.MemBuffSt.*resistance;
        if (field.dice->real(0, 100) >= static_cast<float>(pending.chance) / 100 - resisted) return false;
    }
    const auto timesApplied = std::ranges::count(target.MemBuffList, id, &BuffBase::MemID) +
                              std::ranges::count(target.MemEndBuffList, id, &BuffBase::MemID);
    return pending.limit <= 0 || timesApplied < pending.limit;
}

// Applies the immediate effect of a new buff on hit points.
void applyToHitPoints(Field& field, Fighter& target, const BuffBase& buff) {
    auto& status = target.MemChrStatus;
    const auto values = BuffKind::valuesOf(target, buff);
    switch (buff.MemID) {
        case 27:
        case 63: status.MemHp = status.MemMaxHp += status.MemMaxHp * values.share; break;
        case 62: status.MemHp = status.MemMaxHp += values.value; break;
        case 39: Rules::HealDamage(field, target, status.MemMaxHp * values.share); break;
        default: break;
    }
}

void OneOffBuff(Fighter& target, const Fighter& caster, const BuffBase& buff, bool renewed) {
    constexpr std::uint32_t singleRevival = 160;
    if (const auto grant = BuffKind::of(buff.MemID).grant; grant && !(renewed && buff.MemID == singleRevival))
        grant(target.MemBuffSt, BuffKind::valuesOf(target, buff, &caster));
}

void apply(Field& field, Fighter& target, Fighter& caster, PendingBuff pending) {
    auto& buff = pending.buff;
    if (!buff.MemID || !target.isSoldier() || !target.alive()) return;
    const auto* row = rowOf(buff.MemID);
    if (!row)
        return Log::error("skill {} gives buff {}, which isn't in the table BuffBase", buff.MemSkill_ID, buff.MemID);
    if (!takesEffect(field, target, pending)) return;

    buff.MemCasterPK = caster.MemPkID;
    bool renewed = false;
    for (auto& old : target.MemBuffList)
        if (old.MemID == buff.MemID &&
            (row->ReiterationCheck == 2 || (row->ReiterationCheck == 1 && old.MemSkill_ID == buff.MemSkill_ID))) {
            old = buff;
            renewed = true;
        }
    if (!renewed) target.MemBuffList.push_back(buff);
    OneOffBuff(target, caster, buff, renewed);

    field.show->tint(target, row->HitColor);
    if (!pending.effect.empty()) field.show->passive(target, caster, pending.effect, pending.isReaction);
    field.show->name(target, row->BuffRealName.localized(),
                     pending.effect.empty() ? Show::Name::buff : Show::Name::passive);
    field.show->buffBegins(target, *row);
    if (!renewed) applyToHitPoints(field, target, buff);
}

// A side has only one aura of each kind; later ones are ignored.
void AddAura(Field& field, std::int32_t id, const CPasSkillData& passive, const Fighter& owner,
             Common::eTeamType team) {
    auto& auras = field.MemAura[team];
    const auto kind = static_cast<std::uint32_t>(id);
    if (std::ranges::count(auras, kind, &BuffBase::MemID)) return;
    auras.push_back({.MemID = kind,
                     .MemCasterPK = owner.MemPkID,
                     .MemSkill_ID = passive.SkillCode,
                     .BuffValue = {passive.BuffValue, passive.BuffValue2},
                     .BuffPercent = passive.InvokePercent});
}

void SetBuffStat(Field& field, Fighter& fighter, const BuffBase& buff) {
    const auto& kind = BuffKind::of(buff.MemID);
    if (kind.changeStats) kind.changeStats(fighter.MemBuffSt, BuffKind::valuesOf(fighter, buff));
    if (kind.pose == Pose::tired) field.show->pose(fighter, AniState::Tired);
    if (kind.pose == Pose::still) field.show->hold(fighter, true);
}

// Applies the buff that all allies carry throughout a guild battle. If this buff is frost, it only blocks healing:
// unlike other frost, it doesn't stop them from acting.
void applyGuildBattleBuff(Field& field, Fighter& fighter) {
    if (field.MemGuildBattle.MemID == Buff::frost)
        fighter.MemBuffSt.Healed = -99999;
    else
        SetBuffStat(field, fighter, field.MemGuildBattle);
}

void dealBuffDamage(Field& field, Fighter& fighter, std::uint32_t id, float amount, float delay) {
    Rules::wound(field, fighter, amount);
    field.show->number(fighter, Show::Number::damage, amount, delay);
    if (const auto* row = rowOf(id)) field.show->tint(fighter, row->HitColor);
}

void CheckMyTeamAnnihilation(Field& field, Fighter& victim) {
    EndDamageBuff(field, victim);
    Rules::CheckAnnihilation(field, victim.team(), &victim);
}

// Applies one turn of a buff. Returns the damage to deal; a healing buff heals at once and returns nothing.
std::optional<float> tick(Field& field, Fighter& fighter, const BuffBase& buff) {
    const auto values = BuffKind::valuesOf(fighter, buff, field.find(buff.MemCasterPK));
    const auto& stats = fighter.MemBuffSt;
    const float maxHp = fighter.MemChrStatus.MemMaxHp;
    const float attack = values.caster ? values.caster->baseAttack * values.caster->MemBuffSt.AtkPer : 0;
    switch (BuffKind::of(buff.MemID).tick) {
        case Tick::bleeding: return std::min(maxHp * values.share, values.value2);
        case Tick::poison: return attack * values.share;
        case Tick::burn: return fighter.baseDefence * stats.DefPer * values.share;
        case Tick::healByAttack:
            Rules::HealDamage(field, fighter,
                              CFunctionDamage::SkillHeal(attack + (values.caster ? values.caster->MemBuffSt.Atk : 0),
                                                         values.value, 1, stats.Healed));
            break;
        case Tick::heal: Rules::HealDamage(field, fighter, values.value); break;
        case Tick::healByShare:
            // Frost makes Healed negative, which must not do damage.
            Rules::heal(fighter, maxHp * values.share * std::max(stats.Healed, 0.f));
            field.show->number(fighter, Show::Number::heal, maxHp * values.share, 0);
            break;
        case Tick::none: break;
    }
    return {};
}

void removeBuffsIf(Fighter& fighter, auto condition, auto afterwards) {
    for (std::size_t i = 0; i < fighter.MemBuffList.size();)
        if (const auto buff = fighter.MemBuffList[i]; condition(buff)) {
            RemoveBuff(fighter, &fighter.MemBuffList[i]);
            afterwards(buff);
        } else {
            ++i;
        }
}

// Takes away the shield, immunity or revival that a buff has granted.
void revoke(Fighter& fighter, std::uint32_t id) {
    if (const auto undo = BuffKind::of(id).revoke) undo(fighter.MemBuffSt);
}
}

PassiveEffect effectOf(const CPasSkillData& p, int slot) {
    if (slot == 0)
        return {p.Target,   p.ActivationCondition, p.ActivationNumber, p.InvokePercent, p.BuffCode, p.BuffTime,
                p.BuffValue};
    return {p.Target2,   p.ActivationCondition2, p.ActivationNumber2, p.InvokePercent2, p.BuffCode2, p.BuffTime2,
            p.BuffValue2};
}

void AddBuff(Field& field, Fighter& target, Fighter& caster, const Fighter::Skill& skill) {
    const auto& s = *skill.strength;
    const auto add = [&](std::uint32_t id, std::uint32_t turns, int value, int second, int chance) {
        const BuffBase buff{.MemID = id,
                            .MemSkill_ID = skill.row->Code,
                            .MemTurn = static_cast<int>(turns),
                            .BuffValue = {value, second}};
        apply(field, target, caster, {buff, chance});
    };
    add(s.BuffBase1, s.TotalBuffTime, s.BuffValue1, s.BuffValue1_2, s.BuffPercent1);
    add(s.BuffBase2, s.TotalBuffTime2, s.BuffValue2, s.BuffValue2_2, s.BuffPercent2);
}

void AddBuff(Field& field, Fighter& target, Fighter& caster, const CPasSkillData& passive, int slot,
             std::string_view effect, bool isReaction) {
    const auto source = effectOf(passive, slot);
    const BuffBase buff{.MemID = static_cast<std::uint32_t>(source.BuffCode),
                        .bActSkll = false,
                        .MemSkill_ID = passive.SkillCode,
                        .MemTurn = static_cast<int>(source.BuffTime),
                        .BuffValue = {source.BuffValue, 0},
                        .BuffPercent = source.InvokePercent,
                        .ActivationNumber = source.ActivationNumber};
    apply(field, target, caster, {.buff = buff, .limit = passive.ApplyCnt, .effect = effect, .isReaction = isReaction});
}

void BattleStartBuff(Field& field, Fighter& fighter) {
    for (auto& [row, fromBook] : fighter.passives)
        for (int slot : {0, 1}) {
            const auto effect = effectOf(*row, slot);
            if (effect.ActivationCondition == Common::eActivationCondition::Battle)
                AddBuff(field, fighter, fighter, *row, slot, fromBook ? row->IconEffectName : "");
            else if (effect.ActivationCondition == Common::eActivationCondition::Battleaura)
                AddAura(field, effect.BuffCode, *row, fighter,
                        effect.Target == Common::eTarget::Enemy ? other(fighter.team()) : fighter.team());
        }
}

void GuildSkill(Field& field, Fighter& fighter, std::span<const CPasSkillData* const> skills) {
    if (fighter.team() == Common::Ally)
        for (auto* skill : skills) AddBuff(field, fighter, fighter, *skill, 0, skill->IconEffectName);
}

void SetGuildBattleBuff(Field& field, std::uint32_t id, std::array<int, 2> values) {
    field.MemGuildBattle = {.MemID = id, .MemTurn = 999999, .BuffValue = values, .BuffPercent = 10000};
    if (const auto* row = rowOf(id))
        for (auto* one : field.MemCharData)
            if (one->team() == Common::Ally) field.show->buffBegins(*one, *row);
}

void dropBuff(Fighter& fighter, const BuffBase* buff) {
    if (buff) fighter.MemBuffList.erase(fighter.MemBuffList.begin() + (buff - fighter.MemBuffList.data()));
}

void RemoveBuff(Fighter& fighter, const BuffBase* buff) {
    if (buff) fighter.MemEndBuffList.push_back(*buff);
    dropBuff(fighter, buff);
}

void unlock(Field& field, Fighter& fighter, std::uint32_t id) {
    const auto& kind = BuffKind::of(id);
    const bool stillApplies = id == field.MemGuildBattle.MemID && id != Buff::frost && fighter.team() == Common::Ally;
    if (stillApplies) return;
    if (kind.unlock) kind.unlock(fighter.MemBuffSt);
    if (kind.pose == Pose::normal || fighter.fallen()) return;
    field.show->hold(fighter, false);
    field.show->pose(fighter, AniState::Idle);
    fighter.MemState = AniState::Idle;
}

bool isDebuff(const BuffBase& buff) {
    const auto* row = rowOf(buff.MemID);
    return row && row->BuffType == Common::eBuffType::Debuff;
}

void CleanDeBuff(Field& field, Fighter& fighter) {
    removeBuffsIf(fighter, isDebuff, [&](auto& buff) { unlock(field, fighter, buff.MemID); });
}

void CleanBuff(Fighter& fighter) {
    removeBuffsIf(
        fighter, [](auto& buff) { return buff.bActSkll && !isDebuff(buff); },
        [&](auto& buff) {
            const bool shield = std::ranges::count(Buff::shields, buff.MemID);
            if (shield && fighter.buff(Buff::shields)) return;  // a passive skill's shield stays
            revoke(fighter, buff.MemID);
        });
}

void CheackAuraCaster(Field& field) {
    for (auto& auras : field.MemAura)
        std::erase_if(auras, [&](auto& aura) {
            const auto* owner = field.find(aura.MemCasterPK);
            return !owner || !owner->alive();
        });
}

void UpdateStat(Field& field) {
    for (auto* one : field.MemCharData) {
        if (!one->alive()) continue;
        static_cast<Bonuses&>(one->MemBuffSt) = one->outfit;
        if (field.allCritical) one->MemBuffSt.Cri += 10000;
        while (const auto* once = one->buff(Buff::healOnce)) {
            Rules::HealDamage(field, *one, one->MemChrStatus.MemMaxHp * BuffKind::valuesOf(*one, *once).share);
            RemoveBuff(*one, once);
        }
        for (auto& buff : one->MemBuffList) SetBuffStat(field, *one, buff);
        if (field.is(Common::eMapType::Guild) && one->team() == Common::Ally) applyGuildBattleBuff(field, *one);
        for (auto& aura : field.MemAura[one->team()]) SetBuffStat(field, *one, aura);
    }
}

float StartTurnBuff(Field& field) {
    float longest = 0;
    for (auto* one : field.MemCharData) {
        if (!one->alive() || !one->isSoldier()) continue;
        float delay = 0;
        for (auto& buff : one->MemBuffList)
            if (const auto damage = tick(field, *one, buff)) {
                dealBuffDamage(field, *one, buff.MemID, *damage, delay);
                field.show->damagedByBuff(*one);
                delay += 0.2f;
            }
        if (delay > 0) CheckMyTeamAnnihilation(field, *one);
        longest = std::max(longest, delay);
    }
    return longest;
}

float StartTurnBuff_GuildBattle(Field& field, Common::eTeamType team) {
    float delay = 0;
    for (auto* one : field.MemCharData) {
        if (team != Common::Ally || one->team() != team || !one->alive() || !one->isSoldier()) continue;
        const auto values = BuffKind::valuesOf(*one, field.MemGuildBattle);
        const float maxHp = one->MemChrStatus.MemMaxHp;
        const auto takeDamage = [&](float base, int text) {
            dealBuffDamage(field, *one, field.MemGuildBattle.MemID,
                           base * static_cast<float>(BattleText::value(text)) / 10000, 0);
            CheckMyTeamAnnihilation(field, *one);
            delay = 0.2f;
        };
        switch (BuffKind::of(field.MemGuildBattle.MemID).tick) {
            case Tick::bleeding: takeDamage(maxHp, BattleText::guildBleeding); break;
            case Tick::poison: takeDamage(one->baseAttack, BattleText::guildPoison); break;
            case Tick::burn: takeDamage(one->baseDefence, BattleText::guildBurn); break;
            case Tick::healByAttack: Rules::HealDamage(field, *one, values.share * one->baseAttack); break;
            case Tick::heal: Rules::HealDamage(field, *one, values.value); break;
            case Tick::healByShare: Rules::HealDamage(field, *one, values.share * maxHp); break;
            case Tick::none: break;
        }
    }
    return delay;
}

void EndTurnBuff(Field& field) {
    for (auto* one : field.MemCharData) {
        one->MemChrStatus.MemReserveDamage = 0;
        const bool wouldRevive = one->willRevive();
        for (auto& buff : one->MemBuffList) --buff.MemTurn;
        removeBuffsIf(
            *one, [](auto& buff) { return buff.MemTurn <= 0; },
            [&](auto& buff) {
                unlock(field, *one, buff.MemID);
                revoke(*one, buff.MemID);
            });
        if (wouldRevive) Rules::CheckAnnihilation(field, one->team(), one);
    }
}
}
