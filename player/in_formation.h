#pragma once
#include <cstdint>

// Where one of the player's soldiers is needed.
bool marches(std::int64_t soldier);  // in a formation that attacks
// In one of those, or on the town's walls: its card is marked, and to use it up takes a question.
bool standsInFormation(std::int64_t soldier);
