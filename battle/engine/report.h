#pragma once
#include <string>

#include "battle/rules/kinds.h"

struct Fighter;

// Figures about the running battle, for the server and the result windows.
namespace Report {
enum Kind { story = 1, raid, siege, arena, tower = 6, weekly, crusade };  // kinds of battle in a play report

int deadCount(Common::eTeamType team);
int percentLeft(const Fighter& fighter);              // remaining hit points in percent, rounded down
int clearTime();                                      // in seconds
std::string clearTimeText(int minutes, int seconds);  // "02 min 05 s"; the parameters are the text numbers of the units
std::string briefTimeText(int minutes, int seconds);  // the same, but only "05 s" in the first minute
}
