#pragma once
#include <initializer_list>

// The arithmetic of a battle is kept as texts. One that is missing or wrong is logged once, and gives 0.
namespace BattleText {
enum Id {
    revival = 2527,
    damage = 3996,
    defenceRatio,
    damageLeft,
    heal,
    counterChance = 4914,
    actionPoint = 4922,
    guildBleeding = 2650,
    guildPoison,
    guildBurn,
    siegeDamage = 2655,  // of an ally; the next is an enemy's
    guildDamage = 2657,
    arenaDamage = 2684,
    eventPieces = 5500  // and on, by the stage's difficulty
};
double value(int id, std::initializer_list<double> letters = {});
}

namespace CFunctionDamage {
struct Blow {
    float Atk, AtkPer, HarmDam, skillDam, Def, CriDam, Weak, FormAtk, FormDef, defPierce, receivedDama;
};
float Attack(Blow blow);
float SkillHeal(float Atk, float skillDam, float bufHeal, float bufHealed);
inline float CriDamage(float CriDam) { return CriDam / 100; }
}
