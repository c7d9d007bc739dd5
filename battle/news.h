#pragma once
#include <vector>

#include "app/news.h"

// Events that a battle publishes for other folders.
namespace News {
inline constinit Topic<> battleBegins;                            // the HUD exists, but no fighters yet
inline constinit Topic<std::vector<std::uint32_t>&> skillsBegin;  // listeners add passive skills for the player's team
inline constinit Topic<> battleLeft;  // the player has left the battle; new mail and events may have arrived meanwhile
}
