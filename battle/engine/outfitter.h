#pragma once
#include "battle/rules/fighter.h"

// Gives a new fighter its skills, and the bonuses of its equipment and formation board. The player's come from the
// inventory, an opponent's from the server. Field::MemBingo must be filled first.
void outfit(Fighter& fighter);
void learnSkills(Fighter& fighter);  // only its own skills, which is all that siege weapons have
