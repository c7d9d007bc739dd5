#pragma once
#include "data/tables.h"

// Returns the Aurel light that taking an item of this kind off a soldier costs.
inline std::int32_t unequipCost(const CItemData& kind) {
    std::int32_t cost = 0;
    for (auto& row : tables().MemItemEquipUndoList)
        if (std::cmp_equal(row.Grade, kind.Grade)) cost = row.Cost;
    return cost;
}
