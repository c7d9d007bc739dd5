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

// Sets Fighter::isNextVictim for all whom a great blow would hurt next: a boss's skill, or another enemy's that takes a
// large share of full health. This changes whenever somebody draws the attacks, is healed or falls. Nobody is marked if
// that skill only announces another one, or if chance will decide between two skills.
void findNextVictims(Field& field);

// Plans all actions and returns the best one: 0 for the attack, 1 to 4 for a skill, -1 for none.
int AutoSkill(Field& field, Fighter& actor);

bool targetsOwnSide(Common::eTargetCondition aim);
bool isHelpful(const CActSkillData& skill);  // finds no weak points and never kills

bool hitsAllEnemies(const CActSkillData& skill);
bool isImmune(const Fighter& target, const CActSkillData& skill);  // a buff keeps the skill from hurting the target

bool isCloseRange(Common::eDistance distance);  // melee, which a bound fighter can't use

// Not called by the game:
Fighter* SetAttackTarget(const Field& field, Fighter& actor);                 // chooses the target of its attack
bool CheckReserveSkill(const Field& field, const Fighter& actor, int skill);  // skill 1 to 4 has somebody to target
bool CheckCharAction(const Field& field, const Fighter& actor);               // it can attack or use a skill
}
