#pragma once
#include "battle/rules/field.h"

// The dice and the show of a battle that the player watches.
Dice& gameDice();
Show& onStage();
