#pragma once
#include "devserver/hooks.h"

namespace Server {

// What quests and achievements count. A feature only names what was done.
enum class Deed {
    stageWon,  // its target is the stage
    monsters,  // their code
    arenaBattle,
    towerTry,
    siege,
    crusadeStage,
    weeklyDungeon,
    training,       // a soldier is enchanted
    strengthening,  // an item is
    summon,
    honorSent
};
void count(World& world, User& user, Deed deed, int times = 1, std::int32_t target = 0);
using Counted = Hook<struct CountedName, World&, User&, Deed, int, std::int32_t>;

// How a soldier or an item was come by. The chat knows these names.
enum class Gain {
    SOLDIER_GET_COMBINE,
    SOLDIER_GET_DUNGEON,
    SOLDIER_GET_EVOLUTION,
    SOLDIER_GET_WAKEUP,
    SOLDIER_GET_SUMMON,
    ITEM_GET_DUNGEON,
    ITEM_GET_ADVANCE,
    ITEM_GET_PRODUCE,
    ITEM_GET_SUMMON
};
// Offers any gain to the other players' ears; which are worth telling is not the feature's matter.
void announce(World& world, const User& user, Gain how, std::int32_t code, std::int32_t stage = 0);
using Announced = Hook<struct AnnouncedName, World&, const User&, Gain, std::int32_t, std::int32_t>;

}
