// The damage and the other effects of attacks and skills.
#include "battle/rules/formulas.h"
#include "battle/rules/life.h"
#include "tests/game/battle_rules.h"

using namespace Common;

TEST_F(OnField, DamageAndHealingStayWithinTheirLimits) {
    using namespace CFunctionDamage;
    const Blow plain{1000, 1, 1, 10000, 1600, 10000, 10000, 1, 1, 1, 1};
    struct Case {
        float Blow::*input;
        float value, damage;
    };
    for (const auto& c : std::vector<Case>{{&Blow::Atk, 1000, 500},
                                           {&Blow::Def, 1e6, 200},
                                           {&Blow::Def, 0, 990},
                                           {&Blow::skillDam, 1, 100},
                                           {&Blow::receivedDama, 3, 1500}}) {
        auto blow = plain;
        blow.*c.input = c.value;
        EXPECT_NEAR(Attack(blow), c.damage, 0.01);
    }
    EXPECT_NEAR(Attack({1000, 0, 1, 50000, 1600, 10000, 10000, 1, 1, 1, 0.1f}), 100, 0.01);
    EXPECT_EQ(SkillHeal(1000, 10000, 1, -5), 0);
    EXPECT_NEAR(SkillHeal(1000, 10000, 0, 0.1f), 40, 0.01);
    EXPECT_EQ(CriDamage(15000), 150);
}

TEST_F(OnField, AttackLandsInSeveralHits) {
    struct Case {
        float critical, evasion;  // random numbers; evasion -1: the target can't evade, so none is needed
        std::uint32_t buff;       // of the target; 0: none
        int value;
        const char* shown;
        float hpLeft;
        bool buffStays = true;
    };
    for (const auto& c : std::vector<Case>{{no, hit, 0, 0, "250 250 ", 1500},
                                           {yes, hit, 0, 0, "250! 250! 250! ", 1250},
                                           {no, dodged, 0, 0, "miss miss ", 2000},
                                           {no, 9000, 0, 0, "250 250 ", 1500},
                                           {no, 8001, evasionUp, 1000, "miss miss ", 2000},
                                           {no, hit, defenceUp, 20000, "125 125 ", 1750},
                                           {no, hit, shield, 3000, "(250) (250) ", 1800, false},
                                           {no, hit, shield, 6000, "(250) (250) ", 2000},
                                           {no, hit, invulnerable, 0, "0 0 ", 2000},
                                           {no, hit, Buff::immunityCharges, 1, "0 0 ", 2000, false},
                                           {no, hit, Buff::immunityCharges, 2, "0 0 ", 2000},
                                           {no, hit, rangedGuard, 5000, "250 250 ", 1500},
                                           {no, -1, Buff::shock, 0, "125 125 ", 1750, false},
                                           {no, -1, Buff::frost, 0, "250 250 ", 1500}}) {
        SCOPED_TRACE(fmt::format("target with buff {}", c.buff));
        clear();
        auto &actor = put(Ally, 0), &target = put(Enemy, 0);
        if (c.buff) giveBuff(target, c.buff, c.value);
        rolls = {c.critical};
        if (c.evasion > 0) rolls.push_back(c.evasion);
        attack(actor, target);
        EXPECT_EQ(shown, c.shown);
        EXPECT_NEAR(target.MemChrStatus.MemHp, c.hpLeft, 0.01);
        EXPECT_EQ(target.MemChrStatus.MemReserveDamage, 0);
        EXPECT_EQ(bool(target.buff(c.buff)), c.buff && c.buffStays);
    }
}

TEST_F(OnField, SecondEffectOfASkillChangesDamageHealingOrCooldown) {
    using enum eEffectState;
    struct Case {
        eEffectState effect;
        int value;
        const char* shown;
        float cooldown = 1;  // of the target's skill, in turns
    };
    for (const auto& c : std::vector<Case>{{None, 0, "1000 "},
                                           {Defpierce, 1200, "1600 "},
                                           {Defpierce2, 2500, "1600 "},
                                           {HpPercent, 1000, "1200 "},
                                           {HpPercent, 50000, "3000 "},
                                           {Critical, 0, "1500! "},
                                           {Damage, 3000, "1000 +300 "},
                                           {CoolUp, 2, "1000 ", 3},
                                           {CoolDown, 2, "1000 ", 0}}) {
        clear();
        auto &caster = put(Ally, 0), &target = put(Enemy, 0);
        target.MemCoolDownTime[1].MemSkill = 1;
        teach(caster, {.SkillCooldownTime = 4},
              {.BaseEffect = 1, .Coefficient1 = 20000, .EffectState2 = c.effect, .Coefficient2 = c.value});
        rolls = {no, 9700};  // with this roll, an attack would be evaded
        cast(caster, {&target});
        EXPECT_EQ(shown, c.shown);
        EXPECT_EQ(target.MemCoolDownTime[1].MemSkill, c.cooldown);
        EXPECT_EQ(caster.MemCoolDownTime[0].MemSkill, 4);
    }
}

TEST_F(OnField, EachTargetHasItsOwnCriticalHit) {
    auto &caster = put(Ally, 0), &struck = put(Enemy, 0), &other = put(Enemy, 3);
    teach(caster, {}, {.BaseEffect = 1, .Coefficient1 = 10000});
    for (const auto& [first, second, all] : {std::tuple(yes, no, "750! 500 "), {no, yes, "500 750! "}}) {
        shown.clear();
        rolls = {first, hit, second, hit};
        cast(caster, {&struck, &other});
        EXPECT_EQ(shown, all);
    }
}

TEST_F(OnField, SkillsWithoutDamageGiveNoDebuff) {
    auto &caster = put(Ally, 0), &target = put(Enemy, 0);
    row(target).MemResistance = 30;
    target.MemBuffSt.ResiStun = 20;
    teach(caster, {}, {.BuffPercent1 = 10000, .BuffBase1 = Buff::stun});
    rolls = {no, hit};
    cast(caster, {&target});
    EXPECT_EQ(shown, "");

    teach(caster, {}, {.Coefficient1 = 2000, .BuffPercent1 = 10000, .BuffBase1 = Buff::stun});
    for (const float resistance : {50.f, 49.9f}) {
        EXPECT_FALSE(target.buff(Buff::stun));
        rolls = {no, hit, resistance};
        cast(caster, {&target});
    }
    EXPECT_TRUE(target.buff(Buff::stun));
}

TEST_F(OnField, SkillAgainstAWholeSideUsesUpImmunityToSuchSkillsFirst) {
    auto &caster = put(Ally, 0), &target = put(Enemy, 0);
    giveBuff(target, Buff::immunityCharges, 1);
    giveBuff(target, Buff::wideImmunityCharges, 1);
    teach(caster, {.RangeType = eRangeType::All}, {.Coefficient1 = 10000});
    for (const auto left : {1u, 0u, 0u}) {
        rolls = {no, hit};
        cast(caster, {&target});
        EXPECT_EQ(target.MemBuffList.size(), left);
        EXPECT_FALSE(target.buff(Buff::wideImmunityCharges));
    }
    EXPECT_EQ(shown, "0 0 500 ");
}

TEST_F(OnField, TargetsFallOnlyAfterTheLastHit) {
    auto &actor = put(Ally, 0), &weak = put(Enemy, 0, 200), &spared = put(Enemy, 3, 400);
    actor.MemTargeting[0].Target = {&weak, &spared};
    rolls = {no, hit, no, hit};
    Rules::Attack(field, actor, eAttackPage::Normal);
    EXPECT_TRUE(weak.MemBattleInfo.ReserveDead && spared.MemBattleInfo.ReserveDead);
    for (auto& slot : actor.MemAtkInfo.Target) Rules::ProcDamage(field, actor, slot);
    EXPECT_FALSE(weak.alive() || Rules::shouldFall(field, weak));

    Rules::endAction(field, actor);
    EXPECT_TRUE(Rules::shouldFall(field, weak) && spared.canBeTargeted());
    EXPECT_EQ(spared.MemChrStatus.MemReserveDamage, 0);
}

TEST_F(OnField, AtMostOneTargetCountersAndNobodyCountersACounterAttack) {
    auto &caster = put(Ally, 0), &slow = put(Enemy, 0), &quick = put(Enemy, 1), &bound = put(Enemy, 2);
    quick.MemChrStatus.MemActPoint = 5;
    giveBuff(bound, bind);
    teach(caster, {}, {.Coefficient1 = 100});
    struct Case {
        std::deque<float> rolls;
        Fighter* attacker;
    };
    for (const auto& c : std::vector<Case>{{{2001, 1001}, nullptr}, {{2000}, &quick}, {{2001, 1000}, &slow}}) {
        rolls = {no, hit, no, hit, no, hit};
        cast(caster, {&slow, &quick, &bound});
        rolls = c.rolls;
        EXPECT_EQ(Rules::rollCounterAttack(field), c.attacker);
    }
    ASSERT_TRUE(Rules::planCounterAttack(field, slow));
    rolls = {no, hit};
    Rules::Attack(field, slow, eAttackPage::Count);
    landHits(slow);
    EXPECT_TRUE(field.MemCounterAtkList.empty());
    caster.MemBattleInfo.ReserveDead = true;
    EXPECT_FALSE(Rules::planCounterAttack(field, quick));
}

TEST_F(OnField, PassiveSkillsReactToAttacks) {
    using enum eActivationCondition;
    constexpr int scorch = 134, deathBlow = 139;  // codes for extra damage instead of a buff
    struct Case {
        bool ofTarget;  // whether the target has the passive skill, not the attacker
        eActivationCondition when;
        eTarget on;
        int code;                 // the buff that the skill gives; 0: none
        std::uint32_t targetHas;  // a buff that the target has already; 0: none
        std::deque<float> rolls;
        const char* shown;
        std::size_t actorBuffs, targetBuffs;
    };
    for (const auto& c :
         std::vector<Case>{{false, NormalAtt, eTarget::Enemy, Buff::mark, 0, {yes}, "250 250 ", 0, 1},
                           {false, NormalAtt, eTarget::Enemy, Buff::mark, Buff::mark, {}, "350 350 ", 0, 0},
                           {false, NormalAtt, eTarget::Enemy, attackDown, 0, {no}, "250 250 ", 0, 0},
                           {false, NormalAddAtt, eTarget::Enemy, scorch, burn, {yes}, "350 350 ", 0, 1},
                           {false, NormalAddAtt, eTarget::Enemy, deathBlow, 0, {yes}, "4999999 4999999 ", 0, 0},
                           {false, NormalAttDamage, eTarget::My, attackUp, 0, {}, "250 250 ", 1, 0},
                           {false, TargetHpHeal, eTarget::My, 0, 0, {}, "250 250 +200 ", 0, 0},
                           {true, ConterBuff, eTarget::Enemy, attackDown, 0, {yes}, "250 250 ", 1, 0},
                           {true, HpLow, eTarget::My, defenceUp, 0, {}, "250 250 ", 0, 1},
                           {true, HpLow, eTarget::Team, defenceUp, 0, {}, "250 250 ", 0, 0},
                           {false, EnemyDead, eTarget::My, attackUp, 0, {}, "250 250 ", 0, 0}}) {
        SCOPED_TRACE(fmt::format("passive skill with buff {}", c.code));
        clear();
        auto &actor = put(Ally, 0), &target = put(Enemy, 0);
        if (c.targetHas) giveBuff(target, c.targetHas, 2000);
        teach(c.ofTarget ? target : actor, {.SkillCode = 900,
                                            .Target = c.on,
                                            .ActivationCondition = c.when,
                                            .ActivationNumber = 7500,
                                            .InvokePercent = 5000,
                                            .BuffCode = c.code,
                                            .BuffValue = 1000});
        rolls = c.rolls;
        rolls.insert(rolls.begin(), {no, hit});
        attack(actor, target);
        EXPECT_EQ(shown, c.shown);
        EXPECT_EQ(std::pair(actor.MemBuffList.size(), target.MemBuffList.size()),
                  std::pair(c.actorBuffs, c.targetBuffs));
    }
}
