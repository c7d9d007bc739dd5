#pragma once
#include "battle/rules/field.h"

// In each turn every soldier and monster acts once, the quickest first.
namespace CTurnManager {
bool BattleSpdSort(const Fighter* a, const Fighter* b);  // a acts before b

void StartReadyAct(Field& field);  // starts a turn
void NextAct(Field& field);        // called after an action; skips fighters who can't act
void Update(Field& field);         // only removes the dead

inline Fighter* NowAct(const Field& field) { return field.MemReadyAct.empty() ? nullptr : field.MemReadyAct[0]; }
bool IsReadyAct(const Field& field);  // somebody still has to act in this turn
Common::eTeamType GetNowTurnType(const Field& field);

void CalculationCoolDown(Field& field);  // counts all cooldowns down by a turn
}
