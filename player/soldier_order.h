#pragma once
#include <optional>

#include "player/formation.h"
#include "player/soldier_data_base.h"

// Sorts soldiers by rank and enchant level, highest first, then by kind, then the newest first.
struct SoldierOrder {
    std::optional<Common::eFormationSlot> first = {};  // soldiers in this formation come first
    bool fallenLast = false;    // soldiers that have fallen in the crusade come last, even those of `first`
    bool enchantFirst = false;  // enchant level before rank
    bool veteranFirst = false;  // of equal soldiers, the higher level comes first, not the newest soldier

    bool operator()(const SoldierPtr& x, const SoldierPtr& y) const;
};

// Not called by the game. These compare two soldier types for a place in a formation that prefers the type in the
// function's name. A result above 0 puts x after y. Never use them with std::sort, since they aren't strict orders.
namespace Common {
int CSoldierFomationSort_TypeAttack(eMercenaryType x, eMercenaryType y);
int CSoldierFomationSort_TypeBalance(eMercenaryType x, eMercenaryType y);
int CSoldierFomationSort_TypeDefence(eMercenaryType x, eMercenaryType y);
int CSoldierFomationSort_TypeSupport(eMercenaryType x, eMercenaryType y);
}
