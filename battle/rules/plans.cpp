#include "battle/rules/plans.h"

#include "battle/rules/buff_kinds.h"
#include "battle/rules/buffs.h"
#include "battle/rules/target_ai.h"
#include "engine/log.h"

namespace Rules {
namespace {
using namespace CTargetAISystem;
using Common::eBuffType;
using Common::eTargetCondition;
using Employ = Common::eSkillEnployCondition;

constexpr float almostFullHealth = 0.98f;
constexpr int maxLuck = 10000;  // the random part of an action's rating is smaller

const Field::Grid& enemyTeam(const Field& field, const Fighter& actor) {
    return field.MemFormationID[other(actor.team())];
}
const Field::Grid& ownTeam(const Field& field, const Fighter& actor) { return field.MemFormationID[actor.team()]; }

bool anyone(const auto& fighters, auto is) {
    return std::ranges::any_of(fighters, [&](const Fighter* one) { return one && is(*one); });
}

// In a siege, a fighter attacks the kinds of target that its table row lists, in that order.
Fighter* NormalAtkTarget_Warfare(const Field& field, const Fighter& actor) {
    using enum Common::eWeaponType;
    const auto& grid = enemyTeam(field, actor);
    auto* target = taunter(grid);
    const auto trySoldier = [&](eMercenaryType type) { target = target ? target : TargetWarfareWeapon(grid, type); };
    for (const auto kind : actor.record->MemTarget) {
        switch (kind) {
            case Mercenary: target = target ? target : RandomTarget(grid, actor.column()); break;
            case Wall:
                if (actor.MemBattleInfo.TypeBattleObj == Common::eTypeBattleObj::Weapon || field.atTheGate())
                    target = WallTarget(field);
                break;
            case Weapon:
                target =
                    WeaponTarget(field, other(actor.team()), (actor.MemBattleInfo.FormationPos - actor.team()) % 4);
                break;
            case Balance: trySoldier(eMercenaryType::Balance); break;
            case Dealer: trySoldier(eMercenaryType::Dealer); break;
            case Tanker: trySoldier(eMercenaryType::Tanker); break;
            case Supporter: trySoldier(eMercenaryType::Supporter); break;
            default: break;
        }
        if (target) break;
    }
    return target;
}

Fighter* attackTarget(const Field& field, const Fighter& actor) {
    const auto& grid = enemyTeam(field, actor);
    if (auto* taunting = taunter(grid); taunting && (actor.isSoldier() || !field.isSiege())) return taunting;
    if (field.isSiege()) return NormalAtkTarget_Warfare(field, actor);
    return actor.MemWeakDam > Fighter::normalRate ? RandLowHPTarget(grid, 1) : RandomTarget(grid, actor.column());
}

// Plans one skill of one fighter.
struct Plan {
    Field& field;
    Fighter& actor;
    const CActSkillData& skill;
    const CAcRank& strength;
    float healThreshold;  // heals only at or below this share of hit points
    AtkTargetInfo& entry;

    Employ employ() const { return skill.SkillEmployCondition; }
    bool needsDispel(const Fighter& one) const {
        return one.team() == actor.team() && one.canBeTargeted() && one.hasBuff(eBuffType::Debuff);
    }

    // After finding a weak point, harmful skills target the weakest enemy.
    eTargetCondition aim() const {
        return !isHelpful(skill) && actor.MemWeakDam > Fighter::normalRate ? eTargetCondition::Low_Hp_Enemy
                                                                           : skill.TargetCondition;
    }

    Fighter* chooseTeammate() const {
        const auto& grid = ownTeam(field, actor);
        if (employ() == Employ::Heal) return RandHealTarget(grid, healThreshold, *field.dice);
        if (employ() == Employ::Resurrection) return RandDieTarget(field, actor.team(), actor.MemCreateWave);
        if (employ() == Employ::DebuffDispel) {
            const auto found = std::ranges::find_if(field.MemCharData, [&](auto* one) { return needsDispel(*one); });
            return found == field.MemCharData.end() ? nullptr : *found;
        }
        const std::uint32_t buffs[] = {strength.BuffBase1, strength.BuffBase1 ? strength.BuffBase2 : 0};
        return RandomTarget(grid, actor.column(), buffs);
    }

    Fighter* mainTarget(eTargetCondition aim) const {
        using enum eTargetCondition;
        if (aim == Low_Hp_Ally)
            return RandLowHPTarget(ownTeam(field, actor), employ() == Employ::Heal ? healThreshold : 1);
        if (aim == Team_Ally) return chooseTeammate();
        if (aim == My) {
            const bool useless = (employ() == Employ::Heal && actor.health() > healThreshold) ||
                                 (employ() == Employ::DebuffDispel && !actor.hasBuff(eBuffType::Debuff));
            return useless ? nullptr : &actor;
        }
        const auto& grid = enemyTeam(field, actor);
        if (auto* taunting = taunter(grid)) return taunting;
        switch (aim) {
            case None:
            case Front_Center_Enemy:
            case Map_Center: return RandomTarget(grid, actor.column());
            case Low_MaxHp_Enemy: return RandLowMaxHPTarget(grid);
            case Low_Hp_Enemy: return RandLowHPTarget(grid, 1);
            case Low_Def_Enemy: return RandLowDefTarget(grid);
            case High_Hp_Enemy: return RandHighHPTarget(grid);
            default:
                Log::note(
                    "Not Switch - TargetCondition = {}: this condition isn't implemented, so the skill finds no target",
                    static_cast<int>(aim));
                return nullptr;
        }
    }

    void SkillTargeting() {
        const bool ownSide = targetsOwnSide(aim());
        if (auto* main = mainTarget(aim()))
            addAreaTargets(*main, skill.RangeType, ownSide ? ownTeam(field, actor) : enemyTeam(field, actor), !ownSide,
                           entry);
        rate(ownSide);
    }

    void ALLSkillTargeting() {
        const bool ownSide = targetsOwnSide(skill.TargetCondition);
        const auto addTargets = [&](const auto& fighters, auto condition) {
            for (auto* one : fighters)
                if (one && condition(*one)) entry.Target.push_back(one);
        };
        if (employ() == Employ::DebuffDispel)
            addTargets(field.MemCharData, [&](auto& one) { return one.alive() && needsDispel(one); });
        else if (employ() == Employ::Resurrection)
            addTargets(field.MemCharData, [&](auto& one) {
                return one.team() == actor.team() && one.isSoldier() && !one.alive() &&
                       one.MemCreateWave == actor.MemCreateWave;
            });
        else
            addTargets(ownSide ? ownTeam(field, actor) : enemyTeam(field, actor),
                       [](auto& one) { return one.canBeTargeted(); });
        if (ownSide && employ() == Employ::Heal &&
            !anyone(entry.Target, [&](auto& one) { return one.health() <= healThreshold; }))
            entry.Target.clear();
        if (rate(ownSide)) entry.Select.fill(!ownSide);
    }

    // Rates the plan. False: it has no target, not even the gate.
    bool rate(bool ownSide) {
        if (entry.Target.empty() && !ownSide && field.atTheGate())
            if (auto* wall = WallTarget(field)) entry.Target.push_back(wall);
        if (entry.Target.empty()) return false;
        entry.Area = !ownSide;
        entry.Weight = field.dice->integer(maxLuck) + (employ() == Employ::None ? 1500 : 10000) + skill.AutoCondition;
        if (anyone(entry.Target,
                   [&](auto& one) { return one.buff(strength.BuffBase1) || one.buff(strength.BuffBase2); }))
            entry.Weight = 1;  // the lowest rating, since a target already has the buff
        return true;
    }
};

// All blows of a boss count as great ones, and those of others that take nearly a third of full health or more.
bool isGreatBlow(const Fighter& one, const Fighter::Skill& skill) {
    constexpr int nearlyAThird = 3000;
    return skill && (one.MemBoss || (skill.strength->EffectState2 == Common::eEffectState::HpPercent &&
                                     skill.strength->Coefficient2 >= nearlyAThird));
}

// Returns a copy of a fighter after the end of this turn: its skills are ready one turn sooner, and some buffs have
// ended.
Fighter inNextTurn(Fighter one) {
    for (auto& coolDown : one.MemCoolDownTime) coolDown.MemSkill -= 1;
    for (auto& buff : one.MemBuffList)
        if (const auto unlock = BuffKind::of(buff.MemID).unlock; unlock && buff.MemTurn <= 1) unlock(one.MemBuffSt);
    std::erase_if(one.MemBuffList, [](auto& buff) { return buff.MemTurn <= 1; });
    return one;
}

struct Preview {
    int weight = 0;           // the rating of a skill; 0: the skill isn't possible
    std::vector<int> places;  // of those whom it would hit
};

// Plans an enemy's two skills for the next time that it acts. Uses copies of the fighters, and fixed numbers for
// chance.
std::array<Preview, 2> planAhead(const Field& field, const Fighter& enemy) {
    struct : Dice {
        int integer(int below) override { return below - 1; }
        float real(float, float to) override { return to; }
    } fixed;
    const bool hasActed = enemy.MemChrStatus.MemAct != BattleChrStatus::Act::due;
    const auto whenItActs = [&](const Fighter& one) { return hasActed ? inNextTurn(one) : one; };

    Field ahead = field;
    ahead.dice = &fixed;
    std::array<Fighter, std::tuple_size_v<Field::Grid>> copies;
    auto& foes = ahead.MemFormationID[other(enemy.team())];
    for (std::size_t place = 0; place < foes.size(); ++place) {
        if (!foes[place]) continue;
        copies[place] = whenItActs(*foes[place]);
        foes[place] = &copies[place];
    }
    Fighter actor = whenItActs(enemy);
    actor.MemWeakDam = Fighter::normalRate;  // whether it will find a weak point isn't known yet
    Rules::InitAutoTargetInfo(actor);
    std::array<Preview, 2> previews;
    for (int slot : {0, 1}) {
        Rules::Auto_Skill(ahead, actor, slot, true);
        const auto& plan = actor.MemTargeting[slot + 1];
        previews[slot].weight = plan.Weight;
        for (const auto* target : plan.Target)
            if (!isImmune(*target, *actor.skills[slot].row))
                previews[slot].places.push_back(target->MemBattleInfo.FormationPos);
    }
    // Some signs at least double the attack for the blow that follows. If this has ended, because the boss was stunned
    // meanwhile, the blow is weak, and marks nobody.
    constexpr int twice = 10000;
    if (const auto& sign = actor.skills[0]; sign && sign.strength->BuffBase1 == Buff::attackUp &&
                                            sign.strength->BuffValue1 >= twice && !actor.buff(Buff::attackUp))
        previews[1].places.clear();
    return previews;
}
}

bool targetsOwnSide(eTargetCondition aim) {
    using enum eTargetCondition;
    return aim == Low_Hp_Ally || aim == Team_Ally || aim == My;
}

bool isHelpful(const CActSkillData& skill) {
    using enum eTargetCondition;
    // These conditions mean allies, but nothing implements them, and ActSkillData.txt has no names for them.
    for (auto unimplemented :
         {Low_MaxHp_Ally, Low_Def_Ally, High_Def_Ally, Front_Ally, Back_Ally, HighSpeed_Ally, Debuff_Ally})
        if (skill.TargetCondition == unimplemented) return true;
    const auto employ = skill.SkillEmployCondition;
    return targetsOwnSide(skill.TargetCondition) || (employ != Employ::None && employ != Employ::BuffDispel);
}

bool hitsAllEnemies(const CActSkillData& skill) {
    return skill.TargetCondition == eTargetCondition::None && skill.RangeType == Common::eRangeType::All;
}

bool isImmune(const Fighter& target, const CActSkillData& skill) {
    return target.MemBuffSt.Immune || (hitsAllEnemies(skill) && target.MemBuffSt.ImmuneALLAtk);
}

bool isCloseRange(Common::eDistance distance) {
    using enum Common::eDistance;
    return distance == Short || distance == Dash || distance == Front_Short || distance == Center_Short;
}

void InitAutoTargetInfo(Fighter& actor) { actor.MemTargeting.fill({}); }

void Auto_NormalAtk(Field& field, Fighter& actor) {
    const auto& can = actor.MemBuffSt;
    if ((!can.NearAtk && isCloseRange(actor.record->MemAttackType)) || !can.NormalAtk || !actor.canAct()) return;
    auto* target = attackTarget(field, actor);
    if (!target) return Log::note("AutoNormalAtk Non target: fighter {} has nobody to attack", actor.MemPkID);

    auto& entry = actor.MemTargeting[0];
    entry.Target.push_back(target);
    entry.Select[target->MemBattleInfo.FormationPos] = 1;
    if (field.isSiege() && actor.record->MemAttackType == Common::eDistance::All &&
        actor.MemBattleInfo.TypeBattleObj == Common::eTypeBattleObj::Weapon)
        for (auto* one : field.MemCharData)
            if (one != target && one->alive() && one->team() == target->team() &&
                one->MemBattleInfo.TypeBattleObj == target->MemBattleInfo.TypeBattleObj)
                entry.Target.push_back(one);
    if (auto* behind = CBuffManager::PenetrateSerID(field, actor, *target)) {
        entry.Target.push_back(behind);
        entry.Select[behind->MemBattleInfo.FormationPos] = 1;
    }
    entry.Weight = std::max(field.dice->integer(maxLuck), 1);  // 0 would mean that it can't attack
}

void Auto_Skill(Field& field, Fighter& actor, int slot, bool automatic) {
    const auto& skill = actor.skills[slot];
    if (!skill || actor.MemCoolDownTime[slot].MemSkill > 0) return;
    const auto& can = actor.MemBuffSt;
    if ((!can.NearAtk && isCloseRange(skill.row->Distance)) || !can.SkillAttack || !actor.canAct()) return;
    const float healThreshold = automatic ? static_cast<float>(skill.row->AutoCoefficient) / 10000 : almostFullHealth;
    Plan plan{field, actor, *skill.row, *skill.strength, healThreshold, actor.MemTargeting[slot + 1]};
    skill.row->RangeType == Common::eRangeType::All ? plan.ALLSkillTargeting() : plan.SkillTargeting();
}

void SetAutoTargeting(Field& field, Fighter& actor, bool automatic) {
    InitAutoTargetInfo(actor);
    const bool weakPoint =
        field.dice->succeeds(actor.MemBuffSt.Weak + static_cast<float>(actor.record->MemWeakPercent));
    actor.MemWeakDam =
        weakPoint ? actor.MemBuffSt.WeakDam + static_cast<float>(actor.record->MemWeakDamage) : Fighter::normalRate;
    if (!actor.isRaidBoss()) Auto_NormalAtk(field, actor);
    for (int slot = 0; slot < (actor.isRaidBoss() ? 4 : 2); ++slot) Auto_Skill(field, actor, slot, automatic);
}

void SetAutoWeaponTargeting(Field& field, Fighter& weapon) {
    InitAutoTargetInfo(weapon);
    Auto_NormalAtk(field, weapon);
}

void findNextVictims(Field& field) {
    constexpr int announcement = 20000;  // AutoCondition of skills that a boss uses before its great blow
    for (auto* one : field.MemCharData) one->isNextVictim = false;
    for (const auto* enemy : field.MemCharData) {
        if (!enemy->alive() || enemy->isRaidBoss() ||
            std::ranges::none_of(enemy->skills, [&](auto& skill) { return isGreatBlow(*enemy, skill); }))
            continue;
        const auto skills = planAhead(field, *enemy);
        const int first = skills[0].weight, second = skills[1].weight;
        if (first && second && std::abs(first - second) < maxLuck) continue;  // chance will choose the skill
        const int slot = second > first ? 1 : 0;
        const auto& skill = enemy->skills[slot];
        if (!isGreatBlow(*enemy, skill) || isHelpful(*skill.row) || skill.row->AutoCondition >= announcement) continue;
        for (int place : skills[slot].places) enemyTeam(field, *enemy)[place]->isNextVictim = true;
    }
}

int AutoSkill(Field& field, Fighter& actor) {
    SetAutoTargeting(field, actor, true);
    auto& plans = actor.MemTargeting;
    const auto prefer = [&](int action) { plans[action].Weight += plans[action].Weight ? 20000 : 0; };
    if (actor.team() == Common::Enemy || field.is(Common::eMapType::Arena) || field.isSiege() ||
        field.MemAutoModeType == 2) {
        prefer(1);
        prefer(2);
    } else if (field.MemAutoModeType == 1)
        prefer(0);

    if (actor.isRaidBoss() && field.MemRaidGauge > 99) return 4;
    const auto best = std::ranges::max_element(plans.begin(), plans.begin() + 4, {}, &AtkTargetInfo::Weight);
    return best->Weight > 0 ? static_cast<int>(best - plans.begin()) : -1;
}

// Not called by the game

Fighter* SetAttackTarget(const Field& field, Fighter& actor) {
    actor.MemAtkInfo.Target.clear();
    return field.isSiege() ? NormalAtkTarget_Warfare(field, actor)
                           : RandomTarget(enemyTeam(field, actor), actor.column());
}

bool CheckReserveSkill(const Field& field, const Fighter& actor, int skill) {
    const auto* row = actor.skills[skill - 1].row;
    if (!row) return false;
    const auto anyTeammate = [&](auto is) {
        return anyone(field.MemCharData, [&](auto& one) { return one.team() == actor.team() && is(one); });
    };
    switch (row->SkillEmployCondition) {
        case Employ::Resurrection:
            return anyTeammate(
                [&](auto& one) { return one.MemCreateWave == actor.MemCreateWave && one.isSoldier() && !one.alive(); });
        case Employ::Heal:
            return anyone(ownTeam(field, actor), [](auto& one) { return one.MemPkID > 0 && one.health() < 1; });
        case Employ::DebuffDispel: return anyTeammate([](auto& one) { return one.hasBuff(eBuffType::Debuff); });
        // Unlike isNeeded(), this looks at the fighter's own side, although the skill is used on enemies.
        case Employ::BuffDispel: return anyTeammate([](auto& one) { return one.hasBuff(eBuffType::buff); });
        default: return true;
    }
}

static bool isNeeded(const Field& field, const Fighter& actor, Employ employ) {
    const auto& team = ownTeam(field, actor);
    switch (employ) {
        case Employ::Heal: return anyone(team, [](auto& one) { return one.health() < almostFullHealth; });
        case Employ::Resurrection: return anyone(team, [](auto& one) { return !one.alive() && one.isSoldier(); });
        case Employ::DebuffDispel: return anyone(team, [](auto& one) { return one.hasBuff(eBuffType::Debuff); });
        case Employ::BuffDispel:
            return anyone(enemyTeam(field, actor), [](auto& one) { return one.hasBuff(eBuffType::buff); });
        default: return true;
    }
}

bool CheckCharAction(const Field& field, const Fighter& actor) {
    if (actor.MemState == AniState::Tired || !actor.alive() || !actor.canAct() || actor.MemBattleInfo.ReserveDead)
        return false;
    const auto& can = actor.MemBuffSt;
    for (int slot = 0; slot < 4 && can.SkillAttack; ++slot) {
        const auto* row = actor.skills[slot].row;
        if (CheckReserveSkill(field, actor, slot + 1) && actor.MemCoolDownTime[slot].MemSkill <= 0 &&
            (can.NearAtk || row->Distance == Common::eDistance::Long) &&
            isNeeded(field, actor, row->SkillEmployCondition))
            return true;
    }
    return actor.mayAttack();
}
}
