#pragma once
#include "battle/rules/field.h"

// Before a fighter acts, all its actions are planned: whom each would hit, and a rating. The result is in MemTargeting.
namespace Rules {
void InitAutoTargetInfo(Fighter& actor);
void Auto_NormalAtk(Field& field, Fighter& actor);
// `automatic`: automatic play will choose the action. If the player chooses, healing skills are also planned for slight
// wounds.
void Auto_Skill(Field& field, Fighter& actor, int slot, bool automatic);
void SetAutoTargeting(Field& field, Fighter& actor, bool automatic);  // rolls for a weak point, then plans all actions
void SetAutoWeaponTargeting(Field& field, Fighter& weapon);
// Some skills mark whom the caster strikes next. Moves these marks to those whom it would hit now, since somebody may
// have drawn the attacks or fallen.
void aimAgain(Field& field);

// Plans all actions and returns the best one: 0 for the attack, 1 to 4 for a skill, -1 for none.
int AutoSkill(Field& field, Fighter& actor);

bool targetsOwnSide(Common::eTargetCondition aim);
bool isHelpful(const CActSkillData& skill);  // finds no weak points and never kills

bool isCloseRange(Common::eDistance distance);  // melee, which a bound fighter can't use

// Not called by the game:
Fighter* SetAttackTarget(const Field& field, Fighter& actor);                 // chooses the target of its attack
bool CheckReserveSkill(const Field& field, const Fighter& actor, int skill);  // skill 1 to 4 has somebody to target
bool CheckCharAction(const Field& field, const Fighter& actor);               // it can attack or use a skill
}
