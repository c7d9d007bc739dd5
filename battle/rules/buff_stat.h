#pragma once
#include <array>
#include <cstdint>

// A buff or debuff that a fighter carries.
struct BuffBase {
    std::uint32_t MemID = 0;
    bool bActSkll = true;  // false: given by a passive skill
    std::int64_t MemCasterPK = 0;
    std::uint32_t MemSkill_ID = 0;
    int MemTurn = 0;                 // turns left
    std::array<int, 2> BuffValue{};  // mostly in ten-thousandths
    int BuffPercent = 0;             // chance of its effect, in ten-thousandths; 0 if an active skill gave it
    int ActivationNumber = 0;        // of the passive skill that gave it; not used
};

// Bonuses of equipment, formation board and buffs, which add to a soldier's own values. They are recalculated every
// frame. Chances are in ten-thousandths, resistances in percent, and most fields that end in Per are factors.
struct Bonuses {
    float Atk = 0, AtkPer = 1, Def = 0, DefPer = 1, Hp = 0, HpPer = 1;
    float AtkFormtPer = 1, DefFormtPer = 1, HpFormtPer = 1;
    float Acc = 0, AccPer = 1, Flee = 0, FleePer = 1, Counter = 0, CounterPer = 1;
    float Cri = 0, CriDam = 0, Weak = 0, WeakDam = 0;
    float IncreasedDam = 1, ReceivedDama = 1;
    float Heal = 1, Healed = 1;           // factors for healing given and received; a negative Healed blocks it
    float nearDefPer = 0, farDefPer = 0;  // share of melee and ranged damage that is blocked
    float SpearPer = 0;                   // chance to also hit the fighter behind the target
    float ResistPer = 1;
    float ResiBleed = 0, ResiPoison = 0, ResiStun = 0, ResiBind = 0, ResiSilence = 0;
    float ResiFear = 0, ResiBurn = 0, ResiFrostbite = 0, ResiBlind = 0, ResiElectric = 0;
    bool ActionFreez = false, ActionShock = false;
    // Immune to attacks and skills; the second only to skills that hit a whole side.
    bool Immune = false, ImmuneALLAtk = false;
    bool NotCounterATK = false;  // its attacks can't be countered

    void resistAll(float points, bool shock = true) {
        for (float* one : {&ResiBleed, &ResiPoison, &ResiStun, &ResiBind, &ResiSilence, &ResiFear, &ResiBurn,
                           &ResiFrostbite, &ResiBlind})
            *one += points;
        if (shock) ResiElectric += points;
    }
};

// The bonuses, and state that persists between frames until it is used up or released.
struct BuffStat : Bonuses {
    float Shield = 0, MaxShield = 0;
    int ImmuneShield = 0;  // set by a buff, but has no effect
    // Attacks and skills that will still be blocked; the second number only counts skills that hit a whole side.
    int ImmuneAtkNum = 0, ImmuneALLAtkNum = 0;
    // Number of buffs that will revive it.
    int Revival = 0;
    bool Action = true, SkillAttack = true, NearAtk = true, NormalAtk = true;  // what the fighter is allowed to do
};

// Ids of the buffs that the rules refer to. buff_kinds.cpp defines what each buff does.
namespace Buff {
constexpr std::uint32_t stun = 3, frost = 8, attackUp = 17, pierce = 31, healOnEnemyDeath = 35, healOnce = 40,
                        lifeSteal = 53, mark = 145;
constexpr std::uint32_t shock = 146, immunityCharges = 155, taunt = 157, wideImmunityCharges = 165;
constexpr std::array<std::uint32_t, 2> burns{7, 80}, revivals{54, 160};
constexpr std::array<std::uint32_t, 3> shields{41, 42, 131};
}
