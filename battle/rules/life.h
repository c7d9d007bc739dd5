#pragma once
#include "battle/rules/field.h"

// Damage, healing, death and revival.
namespace Rules {
void wound(Field& field, Fighter& fighter, float amount);       // also totals the damage to a raid boss
void heal(Fighter& fighter, float amount);                      // up to its maximum; clears ReserveDead
void HealDamage(Field& field, Fighter& fighter, float amount);  // heals, and shows the whole amount

// A fighter without hit points stays standing until the action that killed it has landed completely.
bool shouldFall(const Field& field, const Fighter& fighter);
void fall(Field& field, Fighter& fighter);

bool hasSurvivors(const Field& field, Common::eTeamType team);  // a soldier of this side is alive or will be revived
// Sets MemWaveProc or MemLostProc if this side is defeated. `last` is the fighter that was hit last.
void CheckAnnihilation(Field& field, Common::eTeamType team, Fighter* last = nullptr);
bool CheckEnemyALLDead(const Field& field, Common::eTeamType team);  // this side has nobody left to attack

// Revives all who are due. False: one of them is still falling.
bool revive(Field& field);
}
