#pragma once
#include "battle/rules/field.h"

namespace Rules {
// False if the skill would do nothing now: there is nobody to revive, heal or free from debuffs, or no enemy buff to
// remove.
bool isUseful(const Field& field, const Fighter& caster, const CActSkillData& skill);
}
