#pragma once

// What a figure does: the number "State" of its animator.
enum class AniState {
    Idle,
    Ahead,
    Back,
    Attack,
    Critical,
    Skill01,
    Skill02,
    Damage,
    Miss,
    Die,
    Tired,
    Victory,
    Tired_Lock,
    CounterCritical,
    CounterDamage,
    Action,
    Dead,
    LongCounter,
    Skill03 = 105,
    Skill04,
    Appear = 300
};
