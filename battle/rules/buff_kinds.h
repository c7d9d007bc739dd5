#pragma once
#include "battle/rules/field.h"

// The behaviour of all buffs with one id.
struct BuffKind {
    // The values of one buff on its fighter.
    struct Values {
        const Fighter& fighter;
        float value, value2;    // the buff's two values
        float share;            // value / 10000
        float chance;           // in ten-thousandths
        const Fighter* caster;  // only set when the buff is granted or ticks; null if unknown
    };
    enum class Tick { none, bleeding, poison, burn, healByAttack, heal, healByShare };
    enum class Pose { normal, tired, still };

    void (*changeStats)(BuffStat&, Values) = nullptr;  // called every frame
    float Bonuses::*resistance = nullptr;              // the resistance that can prevent it; null: none
    Tick tick = Tick::none;
    Pose pose = Pose::normal;
    void (*unlock)(BuffStat&) = nullptr;         // called at its end; lifts restrictions that `changeStats` has set
    void (*grant)(BuffStat&, Values) = nullptr;  // called when it is applied or renewed; for buff 160 only when applied
    void (*revoke)(BuffStat&) = nullptr;         // called at its end; undoes `grant`

    static const BuffKind& of(std::uint32_t id);
    static Values valuesOf(const Fighter& fighter, const BuffBase& buff, const Fighter* caster = nullptr) {
        const auto value = static_cast<float>(buff.BuffValue[0]), value2 = static_cast<float>(buff.BuffValue[1]);
        return {fighter, value, value2, value / 10000, static_cast<float>(buff.BuffPercent), caster};
    }
};
