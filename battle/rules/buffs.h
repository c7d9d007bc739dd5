#pragma once
#include "battle/rules/field.h"

// Buffs and debuffs: how they are applied, what they do each frame and each turn, and how they end.
namespace CBuffManager {
// One of the two effects of a passive skill.
struct PassiveEffect {
    Common::eTarget Target;
    Common::eActivationCondition ActivationCondition;
    std::int32_t ActivationNumber, InvokePercent, BuffCode;
    std::uint32_t BuffTime;
    std::int32_t BuffValue;
};
PassiveEffect effectOf(const CPasSkillData& passive, int slot);

// Applying. Only living soldiers and monsters can receive buffs. `effect` names a visual effect, which is shown on the
// target, or on the caster if the skill reacts to a hit (`isReaction`).
void AddBuff(Field& field, Fighter& target, Fighter& caster, const Fighter::Skill& skill);
void AddBuff(Field& field, Fighter& target, Fighter& caster, const CPasSkillData& passive, int slot,
             std::string_view effect = "", bool isReaction = false);
void BattleStartBuff(Field& field, Fighter& fighter);  // applies its passive skills and auras
void GuildSkill(Field& field, Fighter& fighter, std::span<const CPasSkillData* const> skills);
void SetGuildBattleBuff(Field& field, std::uint32_t id, std::array<int, 2> values = {});

// Removing. A null buff is ignored. After RemoveBuff, the buff still counts towards its passive skill's limit per
// battle; after dropBuff it doesn't.
void RemoveBuff(Fighter& fighter, const BuffBase* buff);
void dropBuff(Fighter& fighter, const BuffBase* buff);
void unlock(Field& field, Fighter& fighter, std::uint32_t id);  // a buff has ended: the fighter may act and move again
void CleanDeBuff(Field& field, Fighter& fighter);
void CleanBuff(Fighter& fighter);  // removes buffs given by active skills
bool isDebuff(const BuffBase& buff);

// Each frame
void CheackAuraCaster(Field& field);  // removes auras whose owner has fallen
void UpdateStat(Field& field);        // recalculates the bonuses of all fighters

// Each turn. The functions that start a turn return how many seconds their numbers take to appear.
float StartTurnBuff(Field& field);
float StartTurnBuff_GuildBattle(Field& field, Common::eTeamType team);
void EndTurnBuff(Field& field);

// Events that passive skills and buffs react to. An attack or skill has landed when its last hit has.
void EndHealedBuff(Field& field, Fighter& healed);
void EndDamageBuff(Field& field, Fighter& victim);                  // it was damaged, perhaps fatally
void EndHitBuff(Field& field, Fighter& attacker, Fighter& target);  // its attack has landed; not called for skills
void EndAttackDamageBuff(Field& field, Fighter& attacker);          // its attack or skill has landed
void AttackBuff(Field& field, Fighter& attacker, float damage);     // its attack has done this damage
// Returns the fighter behind the target if it is hit too, otherwise null.
Fighter* PenetrateSerID(Field& field, const Fighter& attacker, const Fighter& target);

// Bonuses from equipment and formation board
void ItemAddSt(Bonuses& bonuses, std::span<const float> sums);  // equipment stats, indexed by Common::eItemStat
// A formation board gives bonuses to all soldiers on it, and more to those in a full row, column or diagonal.
struct Board {
    std::array<float, 11> all{}, row{}, column{}, diagonal{};  // in percent; see FormationAddSt for the order
};
void FormationAddSt(Bonuses& bonuses, const Board& board, const Field::Lines& lines, int place);
}
