#pragma once
#include <string>

#include "battle/rules/kinds.h"

// What the server is told of a battle.
namespace Report {
enum Kind { story = 1, raid = 2, siege = 3, arena = 4, tower = 6, weekly = 7, crusade = 8 };  // of a play report

int dead(Common::eTeamType team);
int clearTime();                                      // in seconds
std::string clearTimeText(int minutes, int seconds);  // "02 min 05 s", with the units of these texts
}
