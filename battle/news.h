#pragma once
#include <vector>

#include "app/news.h"

// What a battle tells without knowing who cares.
namespace News {
inline constinit Topic<> battleBegins;                            // its HUD stands, its field is still empty
inline constinit Topic<std::vector<std::uint32_t>&> skillsBegin;  // takes passive skills that the player's team has
inline constinit Topic<> battleLeft;  // after that; meanwhile there may be new mail and events
}
