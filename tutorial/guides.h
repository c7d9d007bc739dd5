#pragma once
#include <cstdint>

// The quest that leads to what has opened last, after these lessons of the player: 10001 to 10006, or 0. The fifth is
// left out as long as the hell dungeon is closed, and the sixth then waits for no other.
int nextTutorialQuest(std::int64_t lessons, bool hellIsOpen);
