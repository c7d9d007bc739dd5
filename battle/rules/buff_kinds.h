#pragma once
#include "battle/rules/field.h"

// What the buffs of one id do.
struct BuffKind {
    // One such buff on its fighter.
    struct Given {
        const Fighter& on;
        float x, y;   // its two values
        float share;  // x in ten-thousandths
        float chance;
        const Fighter* caster;  // only when it lands or ticks; then too it may be null
    };
    enum class Tick { none, bleeding, poison, burn, healByAttack, heal, healByShare };
    enum class Pose { own, tired, still };

    void (*adds)(BuffStat&, Given) = nullptr;  // in every frame
    float Bonuses::*resisted = nullptr;        // by what; null: it always lands
    Tick tick = Tick::none;
    Pose pose = Pose::own;
    void (*unlocks)(BuffStat&) = nullptr;       // when it runs out or is dispelled
    void (*lands)(BuffStat&, Given) = nullptr;  // once, and when it is renewed
    void (*takesBack)(BuffStat&) = nullptr;     // when it runs out or is dispelled

    static const BuffKind& of(std::uint32_t id);
    static Given given(const Fighter& on, const BuffBase& buff, const Fighter* caster = nullptr) {
        const auto x = static_cast<float>(buff.BuffValue[0]);
        return {on, x, static_cast<float>(buff.BuffValue[1]), x / 10000, static_cast<float>(buff.BuffPercent), caster};
    }
};
