#pragma once
#include <algorithm>
#include <span>
#include <vector>

#include "battle/rules/ani_state.h"
#include "battle/rules/buff_stat.h"
#include "battle/rules/kinds.h"
#include "data/soldier_tables.h"

struct Fighter;

struct BattleChrStatus {
    std::uint32_t MemDataID = 0;
    int MemLV = 0, MemLV2 = 0;  // enchant level and level
    float MemHp = 0, MemMaxHp = 0;
    float MemReserveDamage = 0;                          // damage that is decided but hasn't landed yet
    float MemOldHp = 0, MemGapHp = 0, MemOldGapHp = -1;  // for animating its gauge (battle/hud/gauge.cpp)
    float MemAtk = 0, MemDef = 0, MemSpd = 0;

    std::uint32_t MemDropType = 0;  // type of the reward that it carries; 0: none
    std::uint32_t MemMoney = 0;     // gold that it drops, or the code of the reward that it carries
    bool MemEventPiece = false;     // it drops event coins

    float MemMaxDamage = 0;  // all damage that it has dealt
    int MemMaxDamCnt = 0;    // number of blows that dealt it

    double MemActPoint = 0;     // the fighter with the highest value acts first
    double MemUseActPoint = 0;  // speed change from its last action
    // Whether it has acted in this turn.
    enum class Act {
        due,
        justActed,  // the pause after its action hasn't ended yet
        done
    } MemAct = Act::due;
    int MemOldTurn = -1;  // the index at which the turn bar last showed it
};

struct BattleInfo {
    Common::eTeamType AllyType = Common::Ally;
    Common::eTypeBattleObj TypeBattleObj{};
    int FormationPos = 0;  // of a soldier or monster: 0 to 8, row by row from the front
    Common::eAttackPage AttackPage{};
    std::int64_t counterID = 0;  // key of the attacker that it may counter
    bool ReserveDead = false;    // damage that is already decided will kill it
    bool StartBuff = false;      // it has received its starting buffs
    bool TypeTutorial = false;   // a bystander in the scripted first battle
};

struct CoolDown {
    float MemSkill = 0, MemMaxSkill = 0;  // turns left, and the full cooldown
};

// The planned targets of one action.
struct AtkTargetInfo {
    int Weight = 0;  // rating for automatic play; 0: the action isn't possible
    std::vector<Fighter*> Target;
    // By place: 1 enemy target, 0 friendly target, -1 not covered.
    std::array<int, 9> Select{-1, -1, -1, -1, -1, -1, -1, -1, -1};
    int Area = -1;  // the side that a skill targets: 1 the enemy's, 0 its own, -1 none
};

// The effect of the running action on one target.
struct TargetInfo {
    static constexpr float noDamage = -1;  // a hit without damage, which shows no number
    Fighter* ID = nullptr;
    float Damage = 0;
    float reserved = 0;  // this action's part of the target's MemReserveDamage
    bool critical = false;
    bool Evasion = false;
    int HitCnt = 0;     // number of hits that have landed
    bool bHit = false;  // a single missile carries all hits
};

struct AttackInfo {
    std::int64_t AttackPk = 0;  // key of the last fighter that targeted this one
    std::vector<TargetInfo> Target;
};

// Anything that fights: a soldier, a monster, a siege weapon or the gate.
struct Fighter {
    static constexpr float normalRate = 10000;  // a damage rate of 100%
    static inline const MercenaryBase emptyRecord;

    // Set when the fighter is created
    struct Skill {
        const CActSkillData* row = nullptr;  // null: the slot is empty
        const CAcRank* strength = nullptr;
        explicit operator bool() const { return row && strength; }
    };
    struct Passive {
        const CPasSkillData* row;
        bool fromBook;  // learnt from a skill book; false: the soldier's own skill
    };
    std::int64_t MemPkID = 0;
    const MercenaryBase* record = &emptyRecord;
    std::array<Skill, 4> skills;
    std::vector<Passive> passives;
    Bonuses outfit;                         // from equipment and formation board
    float baseAttack = 0, baseDefence = 0;  // without equipment, which the damage formulas add separately
    int MemCreateWave = 0;
    bool MemBoss = false;       // the boss of its wave
    bool isNextVictim = false;  // a great blow will strike it next

    BattleChrStatus MemChrStatus;
    BattleInfo MemBattleInfo;
    std::array<CoolDown, 4> MemCoolDownTime;
    std::vector<BuffBase> MemBuffList, MemEndBuffList;  // running and ended ones
    BuffStat MemBuffSt;
    AniState MemState = AniState::Idle;
    float MemRevivalAtk = 0;  // base and power of a resurrection that was cast on it
    int MemRevivalValue = 0;

    // Its next action. Index 0 is the attack, 1 to 4 are the skills.
    std::array<AtkTargetInfo, 5> MemTargeting;
    int MemReserveSkill = -1;       // the chosen action; -1: none yet
    float MemWeakDam = normalRate;  // damage rate; higher if it has found a weak point

    // The running action
    AttackInfo MemAtkInfo;
    int skillSlot = -1;                          // -1: an attack, or no action
    float MemCriDam = normalRate;                // damage rate; higher if the action is critical
    bool MemFirstHit = true, MemLastHit = true;  // whether its first and its last hit have landed

    Common::eTeamType team() const { return MemBattleInfo.AllyType; }
    int row() const { return MemBattleInfo.FormationPos / 3; }
    int column() const { return MemBattleInfo.FormationPos % 3; }
    // Also true for monsters.
    bool isSoldier() const { return MemBattleInfo.TypeBattleObj == Common::eTypeBattleObj::Mercenary; }
    bool isSiegeWeapon() const {
        return record->MemType == eMercenaryType::Siege || record->MemType == eMercenaryType::Garrison;
    }
    bool isRaidBoss() const { return MemChrStatus.MemDataID > 1000000; }
    bool isMelee() const { return record->MemAttackType == Common::eDistance::Short; }

    bool alive() const { return MemChrStatus.MemHp > 0; }
    float health() const { return MemChrStatus.MemHp / MemChrStatus.MemMaxHp; }
    bool canBeTargeted() const { return !MemBattleInfo.ReserveDead && !MemBattleInfo.TypeTutorial; }
    bool fallen() const { return MemState == AniState::Die || MemState == AniState::Dead; }
    bool willRevive() const {
        return !alive() && (MemRevivalValue > 0 || (MemBuffSt.Revival > 0 && buff(Buff::revivals)));
    }
    bool canAct() const { return MemBuffSt.Action && !MemBuffSt.ActionFreez && !MemBuffSt.ActionShock; }
    bool mayAttack() const {
        return MemBuffSt.NormalAtk && (MemBuffSt.NearAtk || record->MemAttackType == Common::eDistance::Long);
    }

    const Skill* currentSkill() const { return skillSlot < 0 ? nullptr : &skills[skillSlot]; }
    bool critical() const { return MemCriDam > normalRate; }

    // Returns the first buff that has one of these ids; null: none.
    const BuffBase* buff(std::span<const std::uint32_t> ids) const {
        for (auto& one : MemBuffList)
            if (std::find(ids.begin(), ids.end(), one.MemID) != ids.end()) return &one;
        return nullptr;
    }
    const BuffBase* buff(std::uint32_t id) const { return buff(std::span(&id, 1)); }
    bool hasBuff(Common::eBuffType type) const;

    // Not called by the game:
    std::uint32_t MemSkill_ID() const { return skillSlot < 0 ? 0 : record->MemActiveSkill[skillSlot]; }
};
