#pragma once
#include <cstdint>

// Whether a soldier, given by its server id, is in one of these formations:
bool isInAttackFormation(std::int64_t soldier);  // stages, crusade, arena or siege attack; a sale needs a confirmation
bool standsInFormation(std::int64_t soldier);    // the same, or the town's defence; its card is marked
bool isInAnyFormation(std::int64_t soldier);     // the same, raid or guild battle; using it up needs a confirmation
