#pragma once
#include "battle/rules/field.h"

namespace Rules {
// False when the skill would do nothing now: nobody has fallen, is hurt or troubled, or no foe has a buff to lose.
bool ofUse(const Field& field, const Fighter& caster, const CActSkillData& skill);
}
