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
struct Offer {
    BuffBase buff;
    int chance = 10000;
    int limit = 0;  // how often it can be applied in a battle; 0: any number
    std::string_view effect = "";
    bool answers = false;
};

bool accepted(Field& field, const Fighter& target, const Offer& offer) {
    const auto id = offer.buff.MemID;
    if (const auto resistance = BuffKind::of(id).resisted) {
        const float resisted = static_cast<float>(target.record->MemResistance) + target.MemBuffSt.*resistance;
        if (field.dice->real(0, 100) >= static_cast<float>(offer.chance) / 100 - resisted) return false;
    }
    const auto had = std::ranges::count(target.MemBuffList, id, &BuffBase::MemID) +
                     std::ranges::count(target.MemEndBuffList, id, &BuffBase::MemID);
    return offer.limit <= 0 || had < offer.limit;
}

// Applies the immediate effect of a new buff on hit points.
void grow(Field& field, Fighter& target, const BuffBase& buff) {
    auto& status = target.MemChrStatus;
    const auto given = BuffKind::given(target, buff);
    switch (buff.MemID) {
        case 27:
        case 63: status.MemHp = status.MemMaxHp += status.MemMaxHp * given.share; break;
        case 62: status.MemHp = status.MemMaxHp += given.x; break;
        case 39: Rules::HealDamage(field, target, status.MemMaxHp * given.share); break;
        default: break;
    }
}

void OneOffBuff(Fighter& target, const Fighter& caster, const BuffBase& buff, bool renewed) {
    constexpr std::uint32_t singleRevival = 160;
    if (const auto lands = BuffKind::of(buff.MemID).lands; lands && !(renewed && buff.MemID == singleRevival))
        lands(target.MemBuffSt, BuffKind::given(target, buff, &caster));
}

void apply(Field& field, Fighter& target, Fighter& caster, Offer offer) {
    auto& buff = offer.buff;
    if (!buff.MemID || !target.soldier() || !target.alive()) return;
    const auto* row = rowOf(buff.MemID);
    if (!row) return Log::error("skill {} gives buff {}, which no table knows", buff.MemSkill_ID, buff.MemID);
    if (!accepted(field, target, offer)) return;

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
    if (!offer.effect.empty()) field.show->passive(target, caster, offer.effect, offer.answers);
    field.show->name(target, row->BuffRealName.now(), offer.effect.empty() ? Show::Name::buff : Show::Name::passive);
    field.show->buffBegins(target, *row);
    if (!renewed) grow(field, target, buff);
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
    if (kind.adds) kind.adds(fighter.MemBuffSt, BuffKind::given(fighter, buff));
    if (kind.pose == Pose::tired) field.show->pose(fighter, AniState::Tired);
    if (kind.pose == Pose::still) field.show->hold(fighter, true);
}

// Applies the buff that all allies carry throughout a guild battle. Its frost doesn't stop them from acting, but only
// blocks healing.
void weigh(Field& field, Fighter& fighter) {
    if (field.MemGuildBattle.MemID == Buff::frost)
        fighter.MemBuffSt.Healed = -99999;
    else
        SetBuffStat(field, fighter, field.MemGuildBattle);
}

void hurt(Field& field, Fighter& fighter, std::uint32_t id, float amount, float delay) {
    Rules::wound(field, fighter, amount);
    field.show->number(fighter, Show::Number::damage, amount, delay);
    if (const auto* row = rowOf(id)) field.show->tint(fighter, row->HitColor);
}

void CheckMyTeamAnnihilation(Field& field, Fighter& hurt) {
    EndDamageBuff(field, hurt);
    Rules::CheckAnnihilation(field, hurt.team(), &hurt);
}

// Applies one turn of a buff. Returns the damage to deal; a healing buff heals at once and returns nothing.
std::optional<float> tick(Field& field, Fighter& fighter, const BuffBase& buff) {
    const auto b = BuffKind::given(fighter, buff, field.find(buff.MemCasterPK));
    const auto& own = fighter.MemBuffSt;
    const float maxHp = fighter.MemChrStatus.MemMaxHp;
    const float attack = b.caster ? b.caster->baseAttack * b.caster->MemBuffSt.AtkPer : 0;
    switch (BuffKind::of(buff.MemID).tick) {
        case Tick::bleeding: return std::min(maxHp * b.share, b.y);
        case Tick::poison: return attack * b.share;
        case Tick::burn: return fighter.baseDefence * own.DefPer * b.share;
        case Tick::healByAttack:
            Rules::HealDamage(
                field, fighter,
                CFunctionDamage::SkillHeal(attack + (b.caster ? b.caster->MemBuffSt.Atk : 0), b.x, 1, own.Healed));
            break;
        case Tick::heal: Rules::HealDamage(field, fighter, b.x); break;
        case Tick::healByShare:
            // Frost makes Healed negative, which must not do damage.
            Rules::heal(fighter, maxHp * b.share * std::max(own.Healed, 0.f));
            field.show->number(fighter, Show::Number::heal, maxHp * b.share, 0);
            break;
        case Tick::none: break;
    }
    return {};
}

void endWhere(Fighter& fighter, auto ends, auto then) {
    for (std::size_t i = 0; i < fighter.MemBuffList.size();)
        if (const auto buff = fighter.MemBuffList[i]; ends(buff)) {
            RemoveBuff(fighter, &fighter.MemBuffList[i]);
            then(buff);
        } else {
            ++i;
        }
}

// Takes away the shield, immunity or revival that a buff gave when it landed.
void takeBack(Fighter& fighter, std::uint32_t id) {
    if (const auto takesBack = BuffKind::of(id).takesBack) takesBack(fighter.MemBuffSt);
}
}

Half halfOf(const CPasSkillData& p, int slot) {
    if (slot == 0)
        return {p.Target,   p.ActivationCondition, p.ActivationNumber, p.InvokePercent, p.BuffCode, p.BuffTime,
                p.BuffValue};
    return {p.Target2,   p.ActivationCondition2, p.ActivationNumber2, p.InvokePercent2, p.BuffCode2, p.BuffTime2,
            p.BuffValue2};
}

void AddBuff(Field& field, Fighter& target, Fighter& caster, const Fighter::Skill& skill) {
    const auto& s = *skill.strength;
    const auto offer = [&](std::uint32_t id, std::uint32_t turns, int value, int second, int chance) {
        const BuffBase buff{.MemID = id,
                            .MemSkill_ID = skill.row->Code,
                            .MemTurn = static_cast<int>(turns),
                            .BuffValue = {value, second}};
        apply(field, target, caster, {buff, chance});
    };
    offer(s.BuffBase1, s.TotalBuffTime, s.BuffValue1, s.BuffValue1_2, s.BuffPercent1);
    offer(s.BuffBase2, s.TotalBuffTime2, s.BuffValue2, s.BuffValue2_2, s.BuffPercent2);
}

void AddBuff(Field& field, Fighter& target, Fighter& caster, const CPasSkillData& passive, int slot,
             std::string_view effect, bool answers) {
    const auto half = halfOf(passive, slot);
    const BuffBase buff{.MemID = static_cast<std::uint32_t>(half.BuffCode),
                        .bActSkll = false,
                        .MemSkill_ID = passive.SkillCode,
                        .MemTurn = static_cast<int>(half.BuffTime),
                        .BuffValue = {half.BuffValue, 0},
                        .BuffPercent = half.InvokePercent,
                        .ActivationNumber = half.ActivationNumber};
    apply(field, target, caster, {.buff = buff, .limit = passive.ApplyCnt, .effect = effect, .answers = answers});
}

void BattleStartBuff(Field& field, Fighter& fighter) {
    for (auto& [row, book] : fighter.passives)
        for (int slot : {0, 1}) {
            const auto half = halfOf(*row, slot);
            if (half.ActivationCondition == Common::eActivationCondition::Battle)
                AddBuff(field, fighter, fighter, *row, slot, book ? row->IconEffectName : "");
            else if (half.ActivationCondition == Common::eActivationCondition::Battleaura)
                AddAura(field, half.BuffCode, *row, fighter,
                        half.Target == Common::eTarget::Enemy ? other(fighter.team()) : fighter.team());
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
    const bool holdsOn = id == field.MemGuildBattle.MemID && id != Buff::frost && fighter.team() == Common::Ally;
    if (holdsOn) return;
    if (kind.unlocks) kind.unlocks(fighter.MemBuffSt);
    if (kind.pose == Pose::own || fighter.fallen()) return;
    field.show->hold(fighter, false);
    field.show->pose(fighter, AniState::Idle);
    fighter.MemState = AniState::Idle;
}

bool isDebuff(const BuffBase& buff) {
    const auto* row = rowOf(buff.MemID);
    return row && row->BuffType == Common::eBuffType::Debuff;
}

void CleanDeBuff(Field& field, Fighter& fighter) {
    endWhere(fighter, isDebuff, [&](auto& buff) { unlock(field, fighter, buff.MemID); });
}

void CleanBuff(Fighter& fighter) {
    endWhere(
        fighter, [](auto& buff) { return buff.bActSkll && !isDebuff(buff); },
        [&](auto& buff) {
            const bool shield = std::ranges::count(Buff::shields, buff.MemID);
            if (shield && fighter.buff(Buff::shields)) return;  // a passive skill's shield stays
            takeBack(fighter, buff.MemID);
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
            Rules::HealDamage(field, *one, one->MemChrStatus.MemMaxHp * BuffKind::given(*one, *once).share);
            RemoveBuff(*one, once);
        }
        for (auto& buff : one->MemBuffList) SetBuffStat(field, *one, buff);
        if (field.is(Common::eMapType::Guild) && one->team() == Common::Ally) weigh(field, *one);
        for (auto& aura : field.MemAura[one->team()]) SetBuffStat(field, *one, aura);
    }
}

float StartTurnBuff(Field& field) {
    float longest = 0;
    for (auto* one : field.MemCharData) {
        if (!one->alive() || !one->soldier()) continue;
        float delay = 0;
        for (auto& buff : one->MemBuffList)
            if (const auto damage = tick(field, *one, buff)) {
                hurt(field, *one, buff.MemID, *damage, delay);
                field.show->ticked(*one);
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
        if (team != Common::Ally || one->team() != team || !one->alive() || !one->soldier()) continue;
        const auto b = BuffKind::given(*one, field.MemGuildBattle);
        const float maxHp = one->MemChrStatus.MemMaxHp;
        const auto loses = [&](float base, int text) {
            hurt(field, *one, field.MemGuildBattle.MemID, base * static_cast<float>(BattleText::value(text)) / 10000,
                 0);
            CheckMyTeamAnnihilation(field, *one);
            delay = 0.2f;
        };
        switch (BuffKind::of(field.MemGuildBattle.MemID).tick) {
            case Tick::bleeding: loses(maxHp, BattleText::guildBleeding); break;
            case Tick::poison: loses(one->baseAttack, BattleText::guildPoison); break;
            case Tick::burn: loses(one->baseDefence, BattleText::guildBurn); break;
            case Tick::healByAttack: Rules::HealDamage(field, *one, b.share * one->baseAttack); break;
            case Tick::heal: Rules::HealDamage(field, *one, b.x); break;
            case Tick::healByShare: Rules::HealDamage(field, *one, b.share * maxHp); break;
            case Tick::none: break;
        }
    }
    return delay;
}

void EndTurnBuff(Field& field) {
    for (auto* one : field.MemCharData) {
        one->MemChrStatus.MemReserveDamage = 0;
        const bool wouldRise = one->willRise();
        for (auto& buff : one->MemBuffList) --buff.MemTurn;
        endWhere(
            *one, [](auto& buff) { return buff.MemTurn <= 0; },
            [&](auto& buff) {
                unlock(field, *one, buff.MemID);
                takeBack(*one, buff.MemID);
            });
        if (wouldRise) Rules::CheckAnnihilation(field, one->team(), one);
    }
}
}
