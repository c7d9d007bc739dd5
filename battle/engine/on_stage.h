#pragma once
#include "battle/rules/field.h"

// The random numbers and the display of a real battle. Tests of the rules supply their own.
Dice& gameDice();
Show& onStage();
