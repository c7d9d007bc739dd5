#pragma once

// The state of a figure. Its animator gets it as the number "State".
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

// Returns the name of the state's clip.
inline const char* nameOf(AniState state) {
    static constexpr const char* names[] = {
        "Idle", "Ahead", "Back",    "Attack", "Critical",        "Skill01",       "Skill02", "Damage", "Miss",
        "Die",  "Tired", "Victory", "Tired",  "CounterCritical", "CounterDamage", "Action",  "Dead",   "LongCounter"};
    switch (state) {
        case AniState::Skill03: return "Skill03";
        case AniState::Skill04: return "Skill04";
        case AniState::Appear: return "Appear";
        default: return names[static_cast<int>(state)];
    }
}
