#pragma once
#include <string>

#include "battle/rules/kinds.h"

struct Fighter;

// What the server is told of a battle.
namespace Report {
enum Kind { story = 1, raid, siege, arena, tower = 6, weekly, crusade };  // of a play report

int dead(Common::eTeamType team);
int percentLeft(const Fighter& fighter);              // of its hit points, rounded down
int clearTime();                                      // in seconds
std::string clearTimeText(int minutes, int seconds);  // "02 min 05 s", with the units of these texts
std::string briefTimeText(int minutes, int seconds);  // "05 s" while no minute is full
}
