#pragma once
#include <vector>

#include "protocol/records.h"

// Shared by the handlers for a won stage, weekly dungeon or tower floor.

// The values that have changed for the soldiers in a response.
enum class Grown { level, levelAndEnchant };

// Updates the soldiers that fought, and tells the result screen how much experience each has gained.
void updateFighters(const std::vector<SSoldierData>& fighters, Grown grown);

// Makes the battle that waits for its reward show it. Does nothing if no battle waits.
void startBattleReward();
