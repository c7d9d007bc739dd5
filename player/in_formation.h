#pragma once
#include <cstdint>

// Whether a soldier is part of a formation:
bool isInAttackFormation(std::int64_t soldier);  // for dungeons, the arena or sieges; selling it needs a confirmation
bool standsInFormation(std::int64_t soldier);    // for these or the town's defence; its card is marked
bool isInAnyFormation(std::int64_t soldier);     // for these, raids or guild battles; using it up needs a confirmation
