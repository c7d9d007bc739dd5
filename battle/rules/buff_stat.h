#pragma once
#include <array>
#include <cstdint>

// A buff or debuff that a fighter carries.
struct BuffBase {
    std::uint32_t MemID = 0;
    bool bActSkll = true;  // false: a passive skill gave it
    std::int64_t MemCasterPK = 0;
    std::uint32_t MemSkill_ID = 0;
    int MemTurn = 0;                 // still to go
    std::array<int, 2> BuffValue{};  // most are in ten-thousandths
    int BuffPercent = 0, ActivationNumber = 0;
};

// What equipment, board and buffs add to a soldier's own values. It is worked out anew in every frame.
// Chances are points of 10,000, resistances points of 100, and what ends in Per is a factor.
struct Bonuses {
    float Atk = 0, AtkPer = 1, Def = 0, DefPer = 1, Hp = 0, HpPer = 1;
    float AtkFormtPer = 1, DefFormtPer = 1, HpFormtPer = 1;
    float Acc = 0, AccPer = 1, Flee = 0, FleePer = 1, Counter = 0, CounterPer = 1;
    float Cri = 0, CriDam = 0, Weak = 0, WeakDam = 0;
    float IncreasedDam = 1, ReceivedDama = 1;
    float Heal = 1, Healed = 1;           // given and received; below 0 nothing is received
    float nearDefPer = 0, farDefPer = 0;  // the part of a blow or a shot that is taken off
    float SpearPer = 0;                   // the chance to pierce
    float ResistPer = 1;
    float ResiBleed = 0, ResiPoison = 0, ResiStun = 0, ResiBind = 0, ResiSilence = 0;
    float ResiFear = 0, ResiBurn = 0, ResiFrostbite = 0, ResiBlind = 0, ResiElectric = 0;
    bool ActionFreez = false, ActionShock = false;
    bool Immune = false, ImmuneALLAtk = false;  // to all damage; to skills that strike a whole side
    bool NotCounterATK = false;                 // nobody strikes back at it

    void resistAll(float points, bool shock = true) {
        for (float* one : {&ResiBleed, &ResiPoison, &ResiStun, &ResiBind, &ResiSilence, &ResiFear, &ResiBurn,
                           &ResiFrostbite, &ResiBlind})
            *one += points;
        if (shock) ResiElectric += points;
    }
};

// The bonuses, and what stays from frame to frame until it is used up or let go.
struct BuffStat : Bonuses {
    float Shield = 0, MaxShield = 0;
    int ImmuneShield = 0;
    int ImmuneAtkNum = 0, ImmuneALLAtkNum = 0;  // hits that will do nothing
    int Revival = 0;
    bool Action = true, SkillAttack = true, NearAtk = true, NormalAtk = true;  // what it may do
};

// The buffs that the rules know by name. All of them stand in buff_kinds.cpp.
namespace Buff {
constexpr std::uint32_t stun = 3, frost = 8, pierce = 31, feast = 35, healOnce = 40, drain = 53, mark = 145;
constexpr std::uint32_t shock = 146, charges = 155, taunt = 157, wideCharges = 165;
constexpr std::array<std::uint32_t, 2> burns{7, 80}, revivals{54, 160};
constexpr std::array<std::uint32_t, 3> shields{41, 42, 131};
}
