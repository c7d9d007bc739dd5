#pragma once
#include "battle/rules/field.h"

// Ways to choose among those of one side. Null when there is nobody to choose.
namespace CTargetAISystem {
using Grid = Field::Grid;

// The front row first, and in it the own column. With buffs: one that has none of them yet, else the last.
Fighter* RandomTarget(const Grid& grid, int column, std::span<const std::uint32_t> buffs = {});
Fighter* RandLowHPTarget(const Grid& grid, float atMost);
Fighter* RandHighHPTarget(const Grid& grid);
Fighter* RandLowMaxHPTarget(const Grid& grid);
Fighter* RandLowDefTarget(const Grid& grid);
Fighter* RandHealTarget(const Grid& grid, float atMost, Dice& dice);  // the most wounded is always among the choice
Fighter* RandDieTarget(const Field& field, Common::eTeamType team, int wave);
Fighter* taunter(const Grid& grid);

// Sieges
Fighter* TargetWarfareWeapon(const Grid& grid, eMercenaryType type);
Fighter* WallTarget(const Field& field);
Fighter* WeaponTarget(const Field& field, Common::eTeamType team, int slot);

// Adds all who stand in a skill's area around its main target, and marks the area's places.
void spread(Fighter& main, Common::eRangeType range, const Grid& grid, int mark, AtkTargetInfo& plan);
}
