// The turn order, and the choice of targets.
#include "battle/rules/life.h"
#include "battle/rules/plans.h"
#include "battle/rules/turn_order.h"
#include "tests/game/battle_rules.h"

using namespace Common;
using testing::ElementsAre;
using Ids = std::vector<std::int64_t>;

TEST_F(OnField, QuickestActsFirstAndStunnedFightersAreSkipped) {
    using namespace CTurnManager;
    auto &slow = put(Ally, 0), &quick = put(Enemy, 0), &stunned = put(Enemy, 1), &doomed = put(Ally, 2);
    row(put(Ally, 3)).MemType = eMercenaryType::Siege;
    slow.MemChrStatus.MemSpd = 50;
    quick.MemChrStatus.MemSpd = 120;
    giveBuff(stunned, Buff::stun);
    field.MemNowTurn = 1;
    StartReadyAct(field);
    EXPECT_THAT(keys(field.MemReadyAct), ElementsAre(11, 12, 3, 1));

    quick.MemChrStatus.MemUseActPoint = -100;
    doomed.MemChrStatus.MemHp = 0;
    NextAct(field);
    EXPECT_THAT(keys(field.MemReadyAct), ElementsAre(1, 12, 11));
    EXPECT_TRUE(IsReadyAct(field));
    NextAct(field);
    EXPECT_FALSE(IsReadyAct(field));

    slow.MemCoolDownTime[0].MemSkill = 2;
    field.MemNowTurn = 2;
    StartReadyAct(field);
    EXPECT_THAT(keys(field.MemReadyAct), ElementsAre(12, 1, 11))
        << "the cost of a soldier's last action must delay its next one";
    EXPECT_EQ(slow.MemCoolDownTime[0].MemSkill, 1);
    EXPECT_EQ(stunned.MemBuffList.at(0).MemTurn, 1);
}

TEST_F(OnField, AttacksTargetTheFrontOrATauntingOrWeakEnemy) {
    struct Case {
        int from;                  // the attacker's place
        std::vector<int> enemies;  // their places; the last one is wounded
        float weakPoint;           // random number
        int taunting;              // place of the enemy that taunts; -1: none does
        std::int64_t target;
    };
    for (const auto& c : std::vector<Case>{{1, {0, 1, 2}, no, -1, 12},
                                           {4, {0, 2}, no, -1, 11},
                                           {2, {3, 2}, no, -1, 13},
                                           {7, {3, 5, 4}, no, -1, 15},
                                           {0, {0, 8}, yes, -1, 19},
                                           {0, {0, 7, 8}, yes, 7, 18}}) {
        clear();
        auto& actor = put(Ally, c.from);
        for (int place : c.enemies)
            if (auto& enemy = put(Enemy, place, place == c.enemies.back() ? 100 : 2000); place == c.taunting)
                giveBuff(enemy, Buff::taunt);
        rolls = {c.weakPoint, 0};
        EXPECT_EQ(Rules::AutoSkill(field, actor), 0) << "an attack must be chosen even if it has the least weight";
        EXPECT_THAT(keys(actor.MemTargeting[0].Target), ElementsAre(c.target));
    }
}

TEST_F(OnField, SkillHitsItsTargetAndTheAreaAroundIt) {
    using enum eRangeType;
    using enum eTargetCondition;
    struct Case {
        eTargetCondition aim;
        eRangeType range;
        Ids targets;
    };
    for (const auto& c : std::vector<Case>{{None, Only, {12}},
                                           {Low_Hp_Enemy, Cross, {15, 14, 12, 18}},
                                           {Low_Hp_Enemy, Horizon, {12, 15, 18}},
                                           {Low_Hp_Enemy, Vertical, {14, 15}},
                                           {Low_Hp_Enemy, Rectangle, {15, 14, 17, 18, 19}},
                                           {Low_Hp_Enemy, Pierce, {15, 18}},
                                           {Low_MaxHp_Enemy, Rectangle, {19, 17, 18}},
                                           {Low_Def_Enemy, Pierce, {17}},
                                           {High_Hp_Enemy, Only, {19}},
                                           {None, All, {11, 12, 13, 14, 15, 17, 18, 19}},
                                           {My, Only, {2}},
                                           {Front_Enemy, Only, {}}}) {
        clear();
        auto& caster = put(Ally, 1);
        for (int place = 0; place < 9; ++place) put(Enemy, place, place == 4 ? 500 : 1500);
        field.find(16)->MemBattleInfo.ReserveDead = true;
        field.find(17)->MemChrStatus.MemDef = 1;
        field.find(19)->MemChrStatus.MemMaxHp = 1500;
        teach(caster, {.TargetCondition = c.aim, .RangeType = c.range, .AutoCondition = 7}, {});
        if (!c.targets.empty()) rolls = {100};
        Rules::Auto_Skill(field, caster, 0, true);
        EXPECT_EQ(keys(caster.MemTargeting[1].Target), c.targets);
        EXPECT_EQ(caster.MemTargeting[1].Weight, c.targets.empty() ? 0 : 1607);  // 1500, the roll and AutoCondition
    }
}

TEST_F(OnField, BystandersAreNobodyToAttack) {
    put(Enemy, 7).MemBattleInfo.TypeTutorial = true;
    EXPECT_TRUE(Rules::CheckEnemyALLDead(field, Ally));
    put(Enemy, 1);
    EXPECT_FALSE(Rules::CheckEnemyALLDead(field, Ally));
}

TEST_F(OnField, ABossShowsWhomItsNextBlowWouldHit) {
    auto& boss = put(Enemy, 1);
    boss.MemBoss = true;
    teach(boss, {.SkillCooldownTime = 3, .AutoCondition = 20000}, {.Coefficient1 = 1000});
    teach(boss, {.TargetCondition = eTargetCondition::Low_MaxHp_Enemy, .RangeType = eRangeType::Vertical}, {}, 1);
    for (int place : {0, 4, 5}) put(Ally, place);
    auto &front = *field.find(1), &frailest = *field.find(5);
    frailest.MemChrStatus.MemMaxHp = 1000;
    const auto victims = [&] {
        Rules::findNextVictims(field);
        std::vector<Fighter*> all;
        std::ranges::copy_if(field.MemCharData, std::back_inserter(all), &Fighter::isNextVictim);
        return keys(all);
    };
    EXPECT_THAT(victims(), ElementsAre()) << "its next skill only announces the blow";

    rolls = {no, hit};
    cast(boss, {&front});
    boss.MemChrStatus.MemAct = BattleChrStatus::Act::done;
    EXPECT_THAT(victims(), ElementsAre(5, 6)) << "the frailest, and the column";
    giveBuff(front, Buff::taunt);
    EXPECT_THAT(victims(), ElementsAre(1)) << "it has drawn the blow";
    giveBuff(front, Buff::taunt, 0, 1);
    EXPECT_THAT(victims(), ElementsAre(5, 6)) << "it draws blows only until the end of this turn";
    giveBuff(boss, silence, 0, 1);
    EXPECT_THAT(victims(), ElementsAre(5, 6)) << "the silence ends with this turn";
    giveBuff(boss, silence);
    EXPECT_THAT(victims(), ElementsAre());
    boss.MemBuffList.clear();
    boss.MemBuffSt.SkillAttack = true;
    teach(boss, {}, {});
    EXPECT_THAT(victims(), ElementsAre(5, 6)) << "its other skill isn't ready";
    boss.MemCoolDownTime = {};
    EXPECT_THAT(victims(), ElementsAre()) << "both skills are equally likely";

    teach(boss, {.AutoCondition = 20000}, {.BuffValue1 = 10000, .BuffBase1 = Buff::attackUp});
    boss.MemCoolDownTime[0].MemSkill = 2;
    EXPECT_THAT(victims(), ElementsAre()) << "the strength from its sign has ended, so the blow will be weak";
    giveBuff(boss, Buff::attackUp);
    EXPECT_THAT(victims(), ElementsAre(5, 6));
}

TEST_F(OnField, AnOrdinaryEnemyShowsWhomItStrikesOnlyBeforeAGreatBlow) {
    auto &enemy = put(Enemy, 1), &victim = put(Ally, 4);
    for (const int shareOfHealth : {1000, 5000}) {
        teach(enemy, {}, {.EffectState2 = Common::eEffectState::HpPercent, .Coefficient2 = shareOfHealth});
        Rules::findNextVictims(field);
        EXPECT_EQ(victim.isNextVictim, shareOfHealth == 5000);
    }
    teach(enemy, {.RangeType = eRangeType::All},
          {.EffectState2 = Common::eEffectState::HpPercent, .Coefficient2 = 5000});
    victim.MemBuffSt.ImmuneALLAtk = true;
    Rules::findNextVictims(field);
    EXPECT_FALSE(victim.isNextVictim) << "such blows don't hurt it";
}

TEST_F(OnField, HelpfulSkillIsPlannedOnlyIfItHelps) {
    using enum eSkillEnployCondition;
    struct Case {
        eSkillEnployCondition employ;
        eRangeType range;
        bool automatic;
        std::deque<float> rolls;  // the last one is part of the weight
        Ids helped;
        int weight;  // 1: a target has the buff already, so this is the last choice
    };
    for (const auto& c : std::vector<Case>{{Heal, eRangeType::Only, true, {}, {}, 0},
                                           {Heal, eRangeType::All, true, {}, {}, 0},
                                           {Heal, eRangeType::Only, false, {0, 5}, {2}, 10005},
                                           {Resurrection, eRangeType::Only, true, {0, 5}, {4}, 10005},
                                           {Resurrection, eRangeType::All, true, {5}, {4}, 10005},
                                           {DebuffDispel, eRangeType::All, true, {5}, {3}, 10005},
                                           {None, eRangeType::Only, true, {5}, {2}, 1505},
                                           {None, eRangeType::All, true, {5}, {1, 2, 3}, 1}}) {
        clear();
        auto& caster = put(Ally, 0);
        put(Ally, 1, 1900);
        giveBuff(caster, attackUp);
        giveBuff(put(Ally, 2), attackDown);
        Rules::fall(field, put(Ally, 3, 0));
        Rules::fall(field, put(Ally, 4, 0));
        field.find(5)->MemCreateWave = 9;  // came with another wave, so it can't be resurrected
        teach(caster,
              {.SkillEmployCondition = c.employ,
               .TargetCondition = eTargetCondition::Team_Ally,
               .RangeType = c.range,
               .AutoCoefficient = 5000},
              {.BuffBase1 = c.employ == None ? attackUp : 0});
        rolls = c.rolls;
        Rules::Auto_Skill(field, caster, 0, c.automatic);
        EXPECT_EQ(keys(caster.MemTargeting[1].Target), c.helped);
        EXPECT_EQ(caster.MemTargeting[1].Weight, c.weight);
    }
}

TEST_F(OnField, AutomaticPlayChoosesAnAllowedActionByWeightAndMode) {
    struct Case {
        eTeamType team;
        int mode;  // what allies prefer: 0 nothing, 1 attacks, 2 skills; enemies always prefer skills
        std::uint32_t debuff;
        std::deque<float> weights;  // the random parts of the weights of the attack and the skill, which gets 1500 more
        int chosen;                 // 0: the attack, 1: the skill, -1: none
    };
    for (auto c : std::vector<Case>{{Ally, 0, 0, {1600, 100}, 0},
                                    {Ally, 0, 0, {1599, 100}, 1},
                                    {Ally, 1, 0, {5, 9000}, 0},
                                    {Ally, 2, 0, {9999, 0}, 1},
                                    {Enemy, 1, 0, {9999, 0}, 1},
                                    {Ally, 2, silence, {5}, 0},
                                    {Ally, 0, bind, {}, -1}}) {
        clear();
        field.MemAutoModeType = c.mode;
        auto& actor = put(c.team, 0);
        put(other(c.team), 0);
        teach(actor, {}, {});
        if (c.debuff) giveBuff(actor, c.debuff);
        rolls = c.weights;
        rolls.push_front(no);
        EXPECT_EQ(Rules::AutoSkill(field, actor), c.chosen);
        EXPECT_EQ(Rules::CheckCharAction(field, actor), c.chosen >= 0);
    }
}

TEST_F(OnField, RaidBossOnlyUsesSkillsAndRagesWhenItsGaugeIsFull) {
    auto& boss = put(Enemy, 0);
    put(Ally, 0);
    boss.MemChrStatus.MemDataID = 1000001;
    for (int slot : {2, 3}) teach(boss, {}, {}, slot);
    for (const auto& [gauge, chosen] : {std::pair(99, 3), {100, 4}}) {
        field.MemRaidGauge = gauge;
        rolls = {no, 1, 9000};
        EXPECT_EQ(Rules::AutoSkill(field, boss), chosen);
    }
    const auto& rage = *tables().MemBossRageData.find(1000001);
    field.MemRaidGauge = 50;
    boss.skillSlot = 3;
    Rules::updateRage(field, boss);
    EXPECT_EQ(field.MemRaidGauge, std::clamp(50 + rage.Skill4, 0, 100));
    EXPECT_EQ(boss.MemBuffList.at(0).MemTurn, rage.Turn + 1);
}

TEST_F(OnField, SiegeFightersAttackTheKindsInTheirTableRow) {
    using enum eWeaponType;
    struct Case {
        std::vector<eWeaponType> kinds;
        int wave;
        std::int64_t target;  // 0: none
    };
    for (const auto& c : std::vector<Case>{{{Wall, Mercenary}, 1, 11},
                                           {{Wall, Mercenary}, 3, 50},
                                           {{Supporter, Tanker}, 1, 16},
                                           {{Weapon}, 1, 51},
                                           {{}, 1, 0}}) {
        clear();
        field.MemBattleType = eMapType::Warfare;
        field.MemNowWave = c.wave;
        auto& actor = put(Ally, 1);
        row(actor).MemTarget = c.kinds;
        for (int slot : {0, 1}) {
            auto& built = put(Enemy, 8);
            field.leave(built);
            built.MemPkID = 50 + slot;
            built.MemBattleInfo.TypeBattleObj = slot ? Common::eTypeBattleObj::Weapon : Common::eTypeBattleObj::Wall;
            field.MemFormationWeapon[Enemy][slot] = &built;
        }
        put(Enemy, 0);
        row(put(Enemy, 5)).MemType = eMercenaryType::Tanker;
        const auto* target = Rules::SetAttackTarget(field, actor);
        EXPECT_EQ(target ? target->MemPkID : 0, c.target);
    }
}

TEST_F(OnField, SomeSiegeEnginesHitAllSoldiers) {
    field.MemBattleType = eMapType::Warfare;
    auto& engine = put(Ally, 0);
    engine.MemBattleInfo.TypeBattleObj = Common::eTypeBattleObj::Weapon;
    row(engine).MemTarget = {eWeaponType::Mercenary};
    for (int place : {0, 4, 8}) put(Enemy, place);
    for (const auto& [reach, targets] : {std::pair(eDistance::Long, Ids{11}), {eDistance::All, Ids{11, 15, 19}}}) {
        row(engine).MemAttackType = reach;
        rolls = {0};
        Rules::SetAutoWeaponTargeting(field, engine);
        EXPECT_EQ(keys(engine.MemTargeting[0].Target), targets);
    }
}
