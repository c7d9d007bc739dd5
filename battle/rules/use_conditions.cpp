#include "battle/rules/use_conditions.h"

bool Rules::ofUse(const Field& field, const Fighter& caster, const CActSkillData& skill) {
    constexpr float unhurt = 0.98f;
    const auto any = [](const auto& fighters, auto is) {
        return std::ranges::any_of(fighters, [&](const Fighter* one) { return one && is(*one); });
    };
    const auto comrade = [&](const Fighter& one) { return one.team() == caster.team(); };
    const auto reached = [&](const Fighter& one) {
        return one.alive() && (skill.TargetCondition == Common::eTargetCondition::My ? &one == &caster : comrade(one));
    };
    switch (skill.SkillEmployCondition) {
        using enum Common::eSkillEnployCondition;
        case Resurrection:
            return any(field.MemCharData, [&](auto& one) {
                return comrade(one) && one.soldier() && !one.alive() && one.MemCreateWave == caster.MemCreateWave;
            });
        case Heal:
            return any(field.MemFormationID[caster.team()], [&](auto& one) {
                return reached(one) && !one.MemBattleInfo.ReserveDead && one.health() < unhurt;
            });
        case DebuffDispel:
            return any(field.MemCharData,
                       [&](auto& one) { return reached(one) && one.carries(Common::eBuffType::Debuff); });
        case BuffDispel:
            return any(field.MemCharData,
                       [&](auto& one) { return !comrade(one) && one.alive() && one.carries(Common::eBuffType::buff); });
        default: return true;
    }
}
