#include "battle/rules/use_conditions.h"

bool Rules::isUseful(const Field& field, const Fighter& caster, const CActSkillData& skill) {
    constexpr float almostFullHealth = 0.98f;
    const auto any = [](const auto& fighters, auto is) {
        return std::ranges::any_of(fighters, [&](const Fighter* one) { return one && is(*one); });
    };
    const auto isTeammate = [&](const Fighter& one) { return one.team() == caster.team(); };
    const auto canBeHelped = [&](const Fighter& one) {
        return one.alive() &&
               (skill.TargetCondition == Common::eTargetCondition::My ? &one == &caster : isTeammate(one));
    };
    switch (skill.SkillEmployCondition) {
        using enum Common::eSkillEnployCondition;
        case Resurrection:
            return any(field.MemCharData, [&](auto& one) {
                return isTeammate(one) && one.isSoldier() && !one.alive() && one.MemCreateWave == caster.MemCreateWave;
            });
        case Heal:
            return any(field.MemFormationID[caster.team()], [&](auto& one) {
                return canBeHelped(one) && !one.MemBattleInfo.ReserveDead && one.health() < almostFullHealth;
            });
        case DebuffDispel:
            return any(field.MemCharData,
                       [&](auto& one) { return canBeHelped(one) && one.hasBuff(Common::eBuffType::Debuff); });
        case BuffDispel:
            return any(field.MemCharData, [&](auto& one) {
                return !isTeammate(one) && one.alive() && one.hasBuff(Common::eBuffType::buff);
            });
        default: return true;
    }
}
