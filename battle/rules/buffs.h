#pragma once
#include "battle/rules/field.h"

// Buffs and debuffs: how they come, what they do in each frame and each turn, and how they go.
namespace CBuffManager {
// One of the two things that a passive skill does.
struct Half {
    Common::eTarget Target;
    Common::eActivationCondition ActivationCondition;
    std::int32_t ActivationNumber, InvokePercent, BuffCode;
    std::uint32_t BuffTime;
    std::int32_t BuffValue;
};
Half halfOf(const CPasSkillData& passive, int slot);

// Coming. Only living soldiers take them.
void AddBuff(Field& field, Fighter& target, Fighter& caster, const Fighter::Skill& skill);
void AddBuff(Field& field, Fighter& target, Fighter& caster, const CPasSkillData& passive, int slot,
             std::string_view effect = "", bool answers = false);
void BattleStartBuff(Field& field, Fighter& fighter);  // its passive skills and auras
void GuildSkill(Field& field, Fighter& fighter, std::span<const CPasSkillData* const> skills);
void SetGuildBattleBuff(Field& field, std::uint32_t id, std::array<int, 2> values = {});

// Going. A null buff is none.
void RemoveBuff(Fighter& fighter, const BuffBase* buff);  // it still counts for a passive skill's limit
void dropBuff(Fighter& fighter, const BuffBase* buff);    // it doesn't
void unlock(Field& field, Fighter& fighter, std::uint32_t id);
void CleanDeBuff(Field& field, Fighter& fighter);
void CleanBuff(Fighter& fighter);  // those of active skills
bool isDebuff(const BuffBase& buff);

// Each frame
void CheackAuraCaster(Field& field);  // an aura goes with its owner
void UpdateStat(Field& field);

// Each turn. The starts give the seconds that their numbers take.
float StartTurnBuff(Field& field);
float StartTurnBuff_GuildBattle(Field& field, Common::eTeamType team);
void EndTurnBuff(Field& field);

// What passive skills and buffs answer to
void EndHealedBuff(Field& field, Fighter& healed);
void EndDamageBuff(Field& field, Fighter& hurt);
void EndHitBuff(Field& field, Fighter& attacker, Fighter& target);
void EndAttackDamageBuff(Field& field, Fighter& attacker);
void AttackBuff(Field& field, Fighter& attacker, float damage);
Fighter* PenetrateSerID(Field& field, const Fighter& attacker, const Fighter& target);  // who is struck behind it

// What a fighter brings along
void ItemAddSt(Bonuses& bonuses, std::span<const float> sums);  // of its equipment, by Common::eItemStat
struct Board {
    std::array<float, 11> all{}, row{}, column{}, diagonal{};  // percents for everybody, and for a full line
};
void FormationAddSt(Bonuses& bonuses, const Board& board, const Field::Lines& lines, int place);
}
