#pragma once
#include <optional>

#include "player/formation.h"
#include "player/soldier_data_base.h"

// The order of a list of soldiers: rank and enchant level from high to low, then by kind, and the newest first.
struct SoldierOrder {
    std::optional<Common::eFormationSlot> first = {};  // who stands in this formation comes before all others,
    bool fallenLast = false;                           // unless it has fallen in the crusade
    bool enchantFirst = false;                         // before the rank
    bool veteranFirst = false;                         // of two twins the more experienced, not the newest

    bool operator()(const SoldierPtr& x, const SoldierPtr& y) const;
    bool operator()(std::int64_t x, std::int64_t y) const;  // keys of the player's soldiers
};

// How two roles rank for a place that wants one of them; above 0: x after y. They are no strict orders: never give them
// to std::sort.
namespace Common {
int CSoldierFomationSort_TypeAttack(eMercenaryType x, eMercenaryType y);
int CSoldierFomationSort_TypeBalance(eMercenaryType x, eMercenaryType y);
int CSoldierFomationSort_TypeDefence(eMercenaryType x, eMercenaryType y);
int CSoldierFomationSort_TypeSupport(eMercenaryType x, eMercenaryType y);
}
