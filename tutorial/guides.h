#pragma once
#include <cstdint>

// Returns the quest, from 10001 to 10006, that leads the player to the newest part of the game, or 0. `lessons` is the
// player's Tutorial. The first quest requires the lesson of InitTutorial(), each other quest the one before it. While
// the hell dungeon is closed, 10005 is left out and 10006 requires none.
int nextTutorialQuest(std::int64_t lessons, bool hellIsOpen);
