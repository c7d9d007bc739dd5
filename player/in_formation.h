#pragma once
#include <cstdint>

// Where one of the player's soldiers is needed.
bool marches(std::int64_t soldier);            // into dungeons, the arena or sieges: to sell it takes a question
bool standsInFormation(std::int64_t soldier);  // there, or on the town's walls: its card is marked
bool hasATeam(std::int64_t soldier);           // there, for raids or for guild battles: to use it up takes a question
