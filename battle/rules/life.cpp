#include "battle/rules/life.h"

#include "battle/rules/buffs.h"
#include "battle/rules/formulas.h"
#include "data/tables.h"

namespace Rules {
namespace {
// Puts a fallen fighter back in its place with this many hit points, without debuffs or shield.
void returnToField(Field& field, Fighter& fighter, float hp) {
    auto& state = fighter.MemBuffSt;
    state.Shield = state.MaxShield = 0;
    state.Action = state.SkillAttack = state.NearAtk = state.NormalAtk = true;
    state.ActionFreez = state.ActionShock = state.Immune = false;
    std::erase_if(fighter.MemBuffList, CBuffManager::isDebuff);
    fighter.MemState = AniState::Idle;
    fighter.MemChrStatus.MemHp = fighter.MemChrStatus.MemReserveDamage = 0;
    field.enter(fighter);
    hp = std::max(hp, 1.f);
    heal(fighter, hp);
    field.show->revived(fighter);
    field.show->number(fighter, Show::Number::heal, hp, 0);
}

void Revival(Field& field, Fighter& fighter) {
    const double power = std::exchange(fighter.MemRevivalValue, 0);
    const auto hp = static_cast<float>(
        BattleText::value(BattleText::revival, {fighter.MemRevivalAtk, power, fighter.MemChrStatus.MemMaxHp}));
    if (fighter.alive()) return HealDamage(field, fighter, hp);
    fighter.MemBuffList.clear();
    fighter.MemBuffSt.ImmuneAtkNum = fighter.MemBuffSt.ImmuneALLAtkNum = 0;
    returnToField(field, fighter, hp);
}

void BufRevival(Field& field, Fighter& fighter) {
    const auto used = *fighter.buff(Buff::revivals);
    CBuffManager::RemoveBuff(fighter, fighter.buff(Buff::revivals));
    --fighter.MemBuffSt.Revival;
    returnToField(field, fighter, static_cast<float>(used.BuffValue[0]) / 10000 * fighter.MemChrStatus.MemMaxHp);
    if (const auto* row = tables().GetBuffBaseData(used.MemID)) field.show->buffBegins(fighter, *row);
}
}

void wound(Field& field, Fighter& fighter, float amount) {
    fighter.MemChrStatus.MemHp -= amount;
    if (fighter.isRaidBoss()) field.MemRaidCumulateHP += amount;
}

void heal(Fighter& fighter, float amount) {
    auto& status = fighter.MemChrStatus;
    status.MemOldHp = status.MemHp = std::min(status.MemHp + amount, status.MemMaxHp);
    fighter.MemBattleInfo.ReserveDead = false;
}

void HealDamage(Field& field, Fighter& fighter, float amount) {
    heal(fighter, amount);
    field.show->number(fighter, Show::Number::heal, amount, 0);
}

bool shouldFall(const Field& field, const Fighter& fighter) {
    if (fighter.alive() || fighter.fallen()) return false;
    const auto* attacker = field.find(fighter.MemAtkInfo.AttackPk);
    return !attacker || attacker->MemLastHit;
}

void fall(Field& field, Fighter& fighter) {
    field.leave(fighter);
    fighter.MemBattleInfo.ReserveDead = true;
    fighter.MemAtkInfo.AttackPk = 0;
    fighter.MemState = fighter.isSoldier() ? AniState::Die : AniState::Dead;
}

bool hasSurvivors(const Field& field, Common::eTeamType team) {
    return std::ranges::any_of(field.MemCharData, [&](auto* one) {
        return one->team() == team && one->isSoldier() && (one->alive() || one->willRevive());
    });
}

void CheckAnnihilation(Field& field, Common::eTeamType team, Fighter* last) {
    if ((team == Common::Enemy && field.atTheGate()) || hasSurvivors(field, team)) return;
    if (team == Common::Ally)
        field.MemLostProc = true;
    else if (!std::exchange(field.MemWaveProc, true))
        field.show->enemiesDefeated(last);
}

bool CheckEnemyALLDead(const Field& field, Common::eTeamType team) {
    const auto remains = [](const Fighter* one) {
        return one && !one->MemBattleInfo.TypeTutorial && (!one->MemBattleInfo.ReserveDead || one->willRevive());
    };
    return std::ranges::none_of(field.MemFormationID[other(team)], remains) &&
           !(field.isSiege() && remains(field.MemFormationWeapon[other(team)][0]));
}

bool revive(Field& field) {
    for (auto* one : field.MemCharData) {
        if (one->willRevive() && one->MemState != AniState::Dead) return false;
        if (one->MemRevivalValue > 0)
            Revival(field, *one);
        else if (one->willRevive())
            BufRevival(field, *one);
    }
    return true;
}
}
