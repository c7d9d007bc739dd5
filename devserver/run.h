#pragma once
#include "devserver/goods.h"

// A battle for a stage. The entry fixes what winning will bring, and only the win gives it. Who may enter, and what
// else a win changes, is up to the mode; it keeps the open runs of its players itself:
//
// const PerUser<Run> runs{"tower run"};
// auto info = openRun(world, runs.of(world, user), floor, prizeOf(floor), Gold::none);
// …
// const auto spoils = winRun(world, user, std::exchange(runs.of(world, user), {}), team);
namespace Server {

struct Run {
    std::int32_t stage = 0;  // 0: none is open
    Key friendUser = 0;      // who helps
    Gift reward;
    std::int32_t gold = 0, exp = 0;
};

// Soldiers of the user's own. None is a team too: a quick entry names nobody.
void requireTeam(User& user, const std::vector<Key>& team, ERR_CODE otherwise);
void payStageKeys(World& world, User& user, std::int32_t stage);  // nothing while a free pass runs

// Gives what the game is told: who drops what. Today's events add to gold and experience.
enum class Gold { none, ofMonsters };
DUNGEON_ENTER_INFO openRun(World& world, Run& run, std::int32_t stage, Gift reward, Gold gold = Gold::ofMonsters);

struct Spoils {
    Granted reward;
    std::vector<SSoldierData> team;  // as they are now
};
Spoils winRun(World& world, User& user, const Run& run, const std::vector<Key>& team);

// As a battle and its reward board number the goods, and what they are told with: a code or an amount.
std::int32_t kindOf(const Gift& reward);
std::int32_t valueOf(const Gift& reward);

}
