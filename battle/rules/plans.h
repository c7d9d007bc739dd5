#pragma once
#include "battle/rules/field.h"

// Before a fighter acts, it works out whom each of its actions would strike, and how good that seems: MemTargeting.
namespace Rules {
void InitAutoTargetInfo(Fighter& actor);
void Auto_NormalAtk(Field& field, Fighter& actor);
void Auto_Skill(Field& field, Fighter& actor, int slot, bool automatic);  // who plays by hand heals scratches too
void SetAutoTargeting(Field& field, Fighter& actor, bool automatic);      // all of them, after the weak point's roll
void SetAutoWeaponTargeting(Field& field, Fighter& weapon);
Fighter* SetAttackTarget(const Field& field, Fighter& actor);  // whom it would strike if nobody taunted

// Plans, and gives the best action as MemReserveSkill counts them; -1 when there is none.
int AutoSkill(Field& field, Fighter& actor);

bool forFriends(Common::eTargetCondition aim);  // it seeks its own side
bool helps(const CActSkillData& skill);         // and so finds no weak points, and kills nobody

bool closeRange(Common::eDistance distance);                                  // what a bound fighter can't do
bool CheckReserveSkill(const Field& field, const Fighter& actor, int skill);  // 1 to 4: it would find somebody
bool CheckCharAction(const Field& field, const Fighter& actor);               // it could do anything at all
}
