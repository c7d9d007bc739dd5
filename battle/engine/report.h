#pragma once
#include "battle/rules/kinds.h"

// What the server is told of a battle.
namespace Report {
enum Kind { story = 1, tower = 6, weekly = 7 };  // of a play report

int dead(Common::eTeamType team);
int clearTime();  // in seconds
void defeat();    // the selected dungeon was lost or given up; there is no answer
}
