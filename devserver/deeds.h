#pragma once
#include "devserver/hooks.h"

namespace Server {

// Actions that quests and achievements count. A feature reports them by count(), without knowing who counts them.
enum class Deed {
    stageWon,  // target: the stage
    monsters,  // target: the monster's code
    arenaBattle,
    towerTry,
    siege,
    crusadeStage,
    weeklyDungeon,
    training,       // enchanting a soldier
    strengthening,  // enchanting an item
    summon,
    honorSent
};
void count(World& world, User& user, Deed deed, int times = 1, std::int32_t target = 0);
using Counted = Hook<struct CountedName, World&, User&, Deed, int, std::int32_t>;

// How a player got a soldier or an item. Chat messages carry these names, which the game translates.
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
// Reports a gain from a battle, from growth or from a summon. The hook Announced decides whether it is rare enough for
// the chat.
void announce(World& world, const User& user, Gain how, std::int32_t code, std::int32_t stage = 0);
using Announced = Hook<struct AnnouncedName, World&, const User&, Gain, std::int32_t, std::int32_t>;

}
