#pragma once
#include "battle/rules/field.h"

// Functions that choose a target among the fighters of one side. Null: there is none. `atMost` limits the target's hit
// points, as a share of the full ones from 0 to 1.
namespace CTargetAISystem {
using Grid = Field::Grid;

// The nearest one: front row first, and the attacker's own column first in each row. With `buffs`, skips those who
// already have one of them, unless all do.
Fighter* RandomTarget(const Grid& grid, int column, std::span<const std::uint32_t> buffs = {});
Fighter* RandLowHPTarget(const Grid& grid, float atMost);
Fighter* RandHighHPTarget(const Grid& grid);
Fighter* RandLowMaxHPTarget(const Grid& grid);
Fighter* RandLowDefTarget(const Grid& grid);
Fighter* RandHealTarget(const Grid& grid, float atMost, Dice& dice);  // random; the most wounded always has a chance
Fighter* RandDieTarget(const Field& field, Common::eTeamType team, int wave);
Fighter* taunter(const Grid& grid);

// Sieges
Fighter* TargetWarfareWeapon(const Grid& grid, eMercenaryType type);
Fighter* WallTarget(const Field& field);
Fighter* WeaponTarget(const Field& field, Common::eTeamType team, int slot);  // slot: the attacker's, 0 to 3

// Adds the fighters in a skill's area around its main target, and sets the area's places in plan.Select to `mark`.
void addAreaTargets(Fighter& main, Common::eRangeType range, const Grid& grid, int mark, AtkTargetInfo& plan);
}
