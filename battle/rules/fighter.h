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
    int MemLV = 0, MemLV2 = 0;  // enchantment and level
    float MemHp = 0, MemMaxHp = 0;
    float MemReserveDamage = 0;                          // decided, and still to land
    float MemOldHp = 0, MemGapHp = 0, MemOldGapHp = -1;  // the trail of its gauge
    float MemAtk = 0, MemDef = 0, MemSpd = 0;

    std::uint32_t MemDropType = 0;
    std::uint32_t MemMoney = 0;  // the gold that it drops, or the code of the reward that it carries
    bool MemEventPiece = false;

    float MemMaxDamage = 0;  // all that it has dealt,
    int MemMaxDamCnt = 0;    // in so many blows

    double MemActPoint = 0;                                // the higher, the sooner it acts
    double MemUseActPoint = 0;                             // what its last action adds to that
    enum class Act { due, just, done } MemAct = Act::due;  // in this turn; `just` until the order has moved on
    int MemOldTurn = -1;                                   // where the turn bar showed it last
};

struct BattleInfo {
    Common::eTeamType AllyType = Common::Ally;
    Common::eTypeBattleObj TypeBattleObj{};
    int FormationPos = 0;  // row by row, the front row first
    Common::eAttackPage AttackPage{};
    std::int64_t counterID = 0;  // whom it would strike back at
    bool ReserveDead = false;    // what has been decided kills it
    bool StartBuff = false;      // it has the buffs that a battle begins with
    bool TypeTutorial = false;   // it only stands by in a lesson
};

struct CoolDown {
    float MemSkill = 0, MemMaxSkill = 0;  // turns to go, of how many
};

// What an action would strike.
struct AtkTargetInfo {
    int Weight = 0;  // how good it seems; 0: it can't be done
    std::vector<Fighter*> Target;
    std::array<int, 9> Select{-1, -1, -1, -1, -1, -1, -1, -1, -1};  // by place: 1 the other side's, 0 its own, -1 out
    int Area = -1;                                                  // the same for a skill as a whole
};

// What the running action does to one fighter.
struct TargetInfo {
    static constexpr float harmless = -1;  // it is hit, but shows no number
    Fighter* ID = nullptr;
    float Damage = 0;
    float booked = 0;  // the part of the target's reserve that is this action's
    bool critical = false;
    bool Evasion = false;
    int HitCnt = 0;     // shares that have landed
    bool bHit = false;  // one missile brings all of them
};

struct AttackInfo {
    std::int64_t AttackPk = 0;  // who aimed at this fighter last
    std::vector<TargetInfo> Target;
};

// One of those who fight: a soldier, a monster, a siege weapon or the gate.
struct Fighter {
    static constexpr float plain = 10000;  // a damage rate that changes nothing
    static inline const MercenaryBase nobody;

    // What it comes with
    struct Skill {
        const CActSkillData* row = nullptr;  // null: the slot is empty
        const CAcRank* strength = nullptr;
        explicit operator bool() const { return row && strength; }
    };
    struct Passive {
        const CPasSkillData* row;
        bool book;  // else it is the soldier's own
    };
    std::int64_t MemPkID = 0;
    const MercenaryBase* record = &nobody;
    std::array<Skill, 4> skills;
    std::vector<Passive> passives;
    Bonuses outfit;                         // of its equipment and its board
    float baseAttack = 0, baseDefence = 0;  // as its blows count them: without what its equipment adds
    int MemCreateWave = 0;
    bool MemBoss = false;  // of its wave

    BattleChrStatus MemChrStatus;
    BattleInfo MemBattleInfo;
    std::array<CoolDown, 4> MemCoolDownTime;
    std::vector<BuffBase> MemBuffList, MemEndBuffList;
    BuffStat MemBuffSt;
    AniState MemState = AniState::Idle;
    float MemRevivalAtk = 0;  // base and power of a resurrection that was cast on it
    int MemRevivalValue = 0;

    // Its next action: 0 is the attack, 1 to 4 are the skills.
    std::array<AtkTargetInfo, 5> MemTargeting;
    int MemReserveSkill = -1;
    float MemWeakDam = plain;

    // The running action
    AttackInfo MemAtkInfo;
    int skillSlot = -1;  // -1: an attack, or none
    float MemCriDam = plain;
    bool MemFirstHit = true, MemLastHit = true;  // it has landed

    Common::eTeamType team() const { return MemBattleInfo.AllyType; }
    int row() const { return MemBattleInfo.FormationPos / 3; }
    int column() const { return MemBattleInfo.FormationPos % 3; }
    bool soldier() const { return MemBattleInfo.TypeBattleObj == Common::eTypeBattleObj::Mercenary; }
    bool engine() const {
        return record->MemType == eMercenaryType::Siege || record->MemType == eMercenaryType::Garrison;
    }
    bool raidBoss() const { return MemChrStatus.MemDataID > 1000000; }
    bool melee() const { return record->MemAttackType == Common::eDistance::Short; }

    bool alive() const { return MemChrStatus.MemHp > 0; }
    float health() const { return MemChrStatus.MemHp / MemChrStatus.MemMaxHp; }
    bool standing() const { return !MemBattleInfo.ReserveDead && !MemBattleInfo.TypeTutorial; }  // can be aimed at
    bool fallen() const { return MemState == AniState::Die || MemState == AniState::Dead; }
    bool willRise() const {
        return !alive() && (MemRevivalValue > 0 || (MemBuffSt.Revival > 0 && buff(Buff::revivals)));
    }
    bool canAct() const { return MemBuffSt.Action && !MemBuffSt.ActionFreez && !MemBuffSt.ActionShock; }
    bool mayAttack() const {
        return MemBuffSt.NormalAtk && (MemBuffSt.NearAtk || record->MemAttackType == Common::eDistance::Long);
    }

    const Skill* casting() const { return skillSlot < 0 ? nullptr : &skills[skillSlot]; }
    std::uint32_t MemSkill_ID() const { return skillSlot < 0 ? 0 : record->MemActiveSkill[skillSlot]; }
    bool critical() const { return MemCriDam > plain; }

    // The first that it carries; null when there is none.
    const BuffBase* buff(std::span<const std::uint32_t> ids) const {
        for (auto& one : MemBuffList)
            if (std::find(ids.begin(), ids.end(), one.MemID) != ids.end()) return &one;
        return nullptr;
    }
    const BuffBase* buff(std::uint32_t id) const { return buff(std::span(&id, 1)); }
    bool carries(Common::eBuffType type) const;
};
