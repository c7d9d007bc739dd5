#pragma once
#include <initializer_list>

// The formulas of a battle are kept as texts with these ids. A missing or malformed one is logged once and returns 0.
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
    // The three damage rates, in percent. These ids are for allies, each following id for enemies.
    siegeDamage = 2655,
    guildDamage = 2657,
    arenaDamage = 2684,
    eventPieces = 5500  // plus the stage's difficulty
};
double value(int id, std::initializer_list<double> arguments = {});
}

namespace CFunctionDamage {
// The values of the damage formula, in the order in which content/texts/formulas.txt explains them.
struct Blow {
    float Atk, AtkPer, HarmDam, skillDam, Def, CriDam, Weak, FormAtk, FormDef, defPierce, receivedDama;
};
float Attack(Blow blow);
float SkillHeal(float Atk, float skillDam, float bufHeal, float bufHealed);

// Not called by the game:
inline float CriDamage(float CriDam) { return CriDam / 100; }  // converts ten-thousandths to percent
}
