#pragma once
#include "battle/rules/field.h"

// An action is decided when it starts: its targets, its damage, who evades and who dies. The damage then lands in
// several hits, timed by the events of the action's clip and by its missiles.
namespace Rules {
// These decide an action: they read the actor's plan (MemTargeting) and fill its MemAtkInfo.
bool Attack(Field& field, Fighter& actor, Common::eAttackPage page);  // false: the plan has no target
void SkillTarget(Field& field, Fighter& caster, int slot);
void updateRage(Field& field, Fighter& boss);  // changes the boss's rage gauge and buffs

bool targetsOwnSide(const Fighter& actor);  // the running action is a skill for its own side
int hitCount(const Fighter& actor);         // number of hits in which the running action lands

// Each lands one hit on one target. False: the target evaded it.
bool ProcDamage(Field& field, Fighter& actor, TargetInfo& target);  // for attacks
bool Target_0(Field& field, Fighter& caster, TargetInfo& target);   // for harmful skills
// For helpful skills. `byAttack`: a resurrection depends on the caster's attack, not on the stat that the skill names.
void Target_19(Field& field, Fighter& caster, Fighter& target, bool byAttack);

// Discards the hits that haven't landed, and notes which targets may counter-attack.
void endAction(Field& field, Fighter& actor);

// Rolls for each target that endAction has noted, in turn order, and returns the first that succeeds. Null: there is no
// counter-attack. Clears the list.
Fighter* rollCounterAttack(Field& field);
bool planCounterAttack(Field& field, Fighter& winner);  // false: the winner can't attack, or its target has fallen
}
