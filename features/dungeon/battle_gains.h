#pragma once
#include <vector>

#include "protocol/records.h"

// What the answers to a won stage, weekly dungeon and floor of the tower have in common.

// The soldiers that fought have grown, and the result screen learns by how much.
enum class Grown { level, levelAndEnchant };
void growFighters(const std::vector<SSoldierData>& fighters, Grown what);

// The battle that waits for its reward goes on to show it. Anywhere else nothing happens.
void startBattleReward();
