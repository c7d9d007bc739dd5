#pragma once
#include "devserver/goods.h"

// A run is a battle for a stage. Its reward is drawn on entry, and granted when it is won. Each mode decides who may
// enter and what else a win changes, and keeps the open runs of its players:
//
// const PerUser<Run> runs{"tower run"};
// auto info = openRun(world, runs.edit(world, user), floor, prizeOf(floor), Gold::none);
// …
// const auto spoils = winRun(world, user, std::exchange(runs.edit(world, user), {}), team);
namespace Server {

struct Run {
    std::int32_t stage = 0;  // 0: no run is open
    Key friendUser = 0;      // the friend who helps; 0: none
    Gift reward;
    std::int32_t gold = 0, exp = 0;
};

// Refuses the request unless `team` has at most five soldiers, all different and the user's own. An empty team is
// allowed: the game names no soldiers if the player enters a stage directly from its popup.
void requireTeam(User& user, const std::vector<Key>& team, ERR_CODE otherwise);
void payStageKeys(World& world, User& user, std::int32_t stage);  // free during a free-pass event

// Starts a run and returns what the game is told: which enemy drops what. Current events raise gold and experience.
enum class Gold { none, ofMonsters };
DUNGEON_ENTER_INFO openRun(World& world, Run& run, std::int32_t stage, Gift reward, Gold gold = Gold::ofMonsters);

struct Spoils {
    Granted reward;
    std::vector<SSoldierData> team;  // after the battle
};
Spoils winRun(World& world, User& user, const Run& run, const std::vector<Key>& team);

// Return how battle messages describe a reward: the number of its kind, and its code or, if it has none, its amount.
std::int32_t kindOf(const Gift& reward);
std::int32_t valueOf(const Gift& reward);

}
