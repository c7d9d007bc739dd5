#pragma once
#include "battle/rules/fighter.h"

// Gives a new fighter its skills, and what its equipment and its side's board add: the player's own from the bag, an
// opponent's as the server has told them. The lines of its side must have been counted.
void outfit(Fighter& fighter);
void learnSkills(Fighter& fighter);  // its own alone, as an engine has them
