#pragma once
#include "battle/rules/field.h"

// An action is decided when it starts: whom it strikes, how hard, who evades and who dies. Then it lands share by
// share, as its clip and its missiles say, and is closed.
namespace Rules {
// From the actor's plan into its MemAtkInfo.
bool Attack(Field& field, Fighter& actor, Common::eAttackPage page);  // false: the plan has nobody
void SkillTarget(Field& field, Fighter& caster, int slot);
void rage(Field& field, Fighter& boss);  // what a raid boss's skill does to itself

bool friendly(const Fighter& actor);  // the running action is a skill for its own side
int shares(const Fighter& actor);     // in how many it lands

// One share on one target. False: it was evaded.
bool ProcDamage(Field& field, Fighter& actor, TargetInfo& target);  // of an attack
bool Target_0(Field& field, Fighter& caster, TargetInfo& target);   // of a skill that harms
// Of a skill that helps. A resurrection is measured by the attack when it comes with an effect.
void Target_19(Field& field, Fighter& caster, Fighter& target, bool withEffect);

// What has not landed by now never will. Notes who may strike back.
void close(Field& field, Fighter& actor);

// Rolls for those noted, the quickest first, and forgets them. Null: nobody strikes back.
Fighter* rollCounter(Field& field);
bool planCounter(Field& field, Fighter& winner);  // false: it can't, or there is nobody left to strike
}
