#pragma once
#include "battle/rules/field.h"

// In each turn everybody acts once, the quickest first.
namespace CTurnManager {
bool BattleSpdSort(const Fighter* a, const Fighter* b);  // a comes before b

void StartReadyAct(Field& field);  // a turn begins
void NextAct(Field& field);        // the first has acted; who can't act loses its place
void Update(Field& field);         // only lets the dead go

inline Fighter* NowAct(const Field& field) { return field.MemReadyAct.empty() ? nullptr : field.MemReadyAct[0]; }
bool IsReadyAct(const Field& field);  // somebody has still to act in this turn
Common::eTeamType GetNowTurnType(const Field& field);

void CalculationCoolDown(Field& field);  // a turn has passed for every skill
}
