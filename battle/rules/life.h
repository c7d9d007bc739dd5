#pragma once
#include "battle/rules/field.h"

// Healing, falling and rising again.
namespace Rules {
void wound(Field& field, Fighter& fighter, float amount);       // a raid counts what its beast loses
void heal(Fighter& fighter, float amount);                      // up to its maximum; it is no longer doomed
void HealDamage(Field& field, Fighter& fighter, float amount);  // and shows all of the amount

// Without hit points it still stands until the blow that took them is over.
bool dueToFall(const Field& field, const Fighter& fighter);
void fall(Field& field, Fighter& fighter);

bool stands(const Field& field, Common::eTeamType team);  // one of its soldiers lives, or will again
// Sets MemWaveProc or MemLostProc when this side stands no more. `last` is who was struck last.
void CheckAnnihilation(Field& field, Common::eTeamType team, Fighter* last = nullptr);
bool CheckEnemyALLDead(const Field& field, Common::eTeamType team);  // nobody is left for this side to aim at

// Raises all who are to rise. False: one of them is still falling.
bool revive(Field& field);
}
