#pragma once
#include "battle/rules/field.h"

// The behaviour of all buffs with one id.
struct BuffKind {
    // The values of one buff on its fighter.
    struct Given {
        const Fighter& on;
        float x, y;   // the buff's two values
        float share;  // x / 10000
        float chance;
        const Fighter* caster;  // only set when the buff lands or ticks; null if unknown
    };
    enum class Tick { none, bleeding, poison, burn, healByAttack, heal, healByShare };
    enum class Pose { own, tired, still };

    void (*adds)(BuffStat&, Given) = nullptr;  // called every frame; changes the stats
    float Bonuses::*resisted = nullptr;        // the resistance that can prevent it; null: none
    Tick tick = Tick::none;
    Pose pose = Pose::own;
    void (*unlocks)(BuffStat&) = nullptr;       // called at its end; lifts restrictions that `adds` has set
    void (*lands)(BuffStat&, Given) = nullptr;  // called once when it is applied or renewed
    void (*takesBack)(BuffStat&) = nullptr;     // called at its end; undoes `lands`

    static const BuffKind& of(std::uint32_t id);
    static Given given(const Fighter& on, const BuffBase& buff, const Fighter* caster = nullptr) {
        const auto x = static_cast<float>(buff.BuffValue[0]);
        return {on, x, static_cast<float>(buff.BuffValue[1]), x / 10000, static_cast<float>(buff.BuffPercent), caster};
    }
};
