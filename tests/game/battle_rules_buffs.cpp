// Buffs over several turns, and revival.
#include "battle/rules/life.h"
#include "tests/game/battle_rules.h"

using namespace Common;
using namespace CBuffManager;

TEST_F(OnField, BuffsTickAtTheStartOfATurn) {
    struct Case {
        std::vector<std::array<int, 3>> buffs;  // id and values
        const char* shown;
        float hp, seconds;  // hit points left, and seconds until all numbers are shown
    };
    for (const auto& c :
         std::vector<Case>{{{{bleeding, 2000, 300}}, "300 ", 700, 0.2f},
                           {{{bleeding, 500, 300}, {poison, 1500, 0}, {burn, 2000, 0}}, "100 150 320 ", 430, 0.6f},
                           {{{healingByAttack, 1000, 0}, {healingByHealth, 9000, 0}}, "+100 +1800 ", 2000, 0},
                           {{{healingDown, 5000, 0}, {healingByHealth, 1000, 0}}, "+200 ", 1100, 0},
                           // Frost blocks healing, which must not turn into damage. The number shows how much
                           // would have been healed.
                           {{{Buff::frost, 0, 0}, {healingByHealth, 1000, 0}}, "+200 ", 1000, 0}}) {
        clear();
        auto& one = put(Ally, 0, 1000);
        for (auto [id, value, second] : c.buffs) giveBuff(one, id, value, 2, second);
        EXPECT_NEAR(StartTurnBuff(field), c.seconds, 0.001);
        EXPECT_EQ(shown, c.shown);
        EXPECT_NEAR(one.MemChrStatus.MemHp, c.hp, 0.01);
    }
    clear();
    giveBuff(put(Ally, 0, 1), bleeding, 10000, 2, 100);
    StartTurnBuff(field);
    EXPECT_TRUE(field.MemLostProc) << "the battle must be lost when the last soldier bleeds to death";
}

TEST_F(OnField, ExpiredBuffsLeaveNoEffect) {
    const auto state = [](const Fighter& one) {
        const auto& s = one.MemBuffSt;
        return std::tuple(one.canAct(), s.NearAtk, s.SkillAttack, s.Immune, s.Shield, s.Revival, s.ImmuneAtkNum,
                          s.ImmuneALLAtkNum, s.AtkPer, s.Flee, s.Acc, s.NotCounterATK);
    };
    for (const auto id :
         {Buff::stun, bind, silence, fear, Buff::frost, blindness, attackUp, shield, revival, invulnerable, Buff::shock,
          Buff::immunityCharges, noCounter, otherRevival, Buff::wideImmunityCharges}) {
        SCOPED_TRACE(fmt::format("buff {}", id));
        clear();
        auto& one = put(Ally, 0);
        const auto before = state(one);
        giveBuff(one, id, 1000);
        EndTurnBuff(field);
        UpdateStat(field);
        EXPECT_NE(state(one), before);
        EndTurnBuff(field);
        UpdateStat(field);
        EXPECT_EQ(state(one), before);
    }
}

TEST_F(OnField, DispelsRemoveAllDebuffsButOnlyBuffsFromActiveSkills) {
    auto& one = put(Ally, 0);
    teach(one, {.BuffCode = defenceUp, .BuffTime = 9});
    BattleStartBuff(field, one);
    giveBuff(one, Buff::stun);
    giveBuff(one, attackUp);
    CleanDeBuff(field, one);
    EXPECT_TRUE(one.canAct() && one.buff(attackUp));
    for (const auto id : {shield, Buff::immunityCharges, Buff::wideImmunityCharges}) giveBuff(one, id, 1000);
    CleanBuff(one);
    EXPECT_TRUE(one.buff(defenceUp) && one.MemBuffList.size() == 1);
    const auto& left = one.MemBuffSt;
    EXPECT_TRUE(left.Shield == 0 && left.ImmuneAtkNum == 0 && left.ImmuneALLAtkNum == 0)
        << "removing a buff must also remove its shield and immunity, or they last for ever";
    giveBuff(one, shieldByDamage);
    AddBuff(field, one, one, CPasSkillData{.BuffCode = shield, .BuffTime = 2, .BuffValue = 1000}, 0);
    CleanBuff(one);
    EXPECT_TRUE(left.Shield > 0 && one.buff(shield)) << "a buff from a passive skill must not be removed";
}

TEST_F(OnField, RepeatedBuffIsRenewedAndPassiveSkillKeepsItsLimit) {
    auto& one = put(Ally, 0, 500);
    // Each `revival` counts, but only one `otherRevival`. `healthUp` raises the maximum by 20% and heals completely.
    for (const auto id : {revival, revival, otherRevival, otherRevival, healthUp, healthUp}) giveBuff(one, id, 2000);
    EXPECT_EQ(std::tuple(one.MemBuffList.size(), one.MemBuffSt.Revival, one.MemChrStatus.MemHp),
              std::tuple(3u, 3, 2400.f));

    const CPasSkillData twice{.BuffCode = attackUp, .BuffTime = 1, .ApplyCnt = 2};
    for (const bool applied : {true, true, false}) {
        AddBuff(field, one, one, twice, 0);
        EXPECT_EQ(bool(one.buff(attackUp)), applied);
        EndTurnBuff(field);
    }
}

// The candles of a weekly dungeon have so much defence that a team can hardly win unless they burn down.
TEST_F(OnField, ACandleGoesOnBurningWhenAnotherFireEnds) {
    auto& candle = put(Enemy, 0);
    AddBuff(field, candle, candle, *tables().GetPasSkillData(165), 0);
    giveBuff(candle, burn, 2000, 1);
    EndTurnBuff(field);
    EXPECT_GT(StartTurnBuff(field), 0);
}

TEST_F(OnField, SkillBooksAddToASoldiersOwnSkill) {
    auto& one = put(Ally, 0);
    const CPasSkillData *own = tables().GetPasSkillData(108), *book = tables().GetPasSkillData(4011);
    for (auto* skill : {own, book, book}) AddBuff(field, one, one, *skill, 0);
    UpdateStat(field);
    EXPECT_FLOAT_EQ(one.MemBuffSt.AtkPer, 1 + static_cast<float>(own->BuffValue + book->BuffValue) / 10000);
}

TEST_F(OnField, AnAuraLastsAsLongAsItsOwner) {
    auto &owner = put(Ally, 0), &second = put(Ally, 1), &foe = put(Enemy, 0);
    for (auto* one : {&owner, &second}) {
        teach(*one, {.Target = eTarget::Enemy,
                     .ActivationCondition = eActivationCondition::Battleaura,
                     .BuffCode = attackDown,
                     .BuffValue = 2500});
        BattleStartBuff(field, *one);
    }
    UpdateStat(field);
    EXPECT_EQ(std::pair(foe.MemBuffSt.AtkPer, second.MemBuffSt.AtkPer), std::pair(0.75f, 1.f));
    owner.MemChrStatus.MemHp = 0;
    CheackAuraCaster(field);
    UpdateStat(field);
    EXPECT_EQ(foe.MemBuffSt.AtkPer, 1);
}

TEST_F(OnField, GuildSkillsOnlyHelpThePlayersSide) {
    const CPasSkillData blessing{.BuffCode = attackUp, .BuffTime = 99};
    const CPasSkillData* const all[] = {&blessing};
    for (const auto team : {Ally, Enemy}) {
        auto& one = put(team, 0);
        GuildSkill(field, one, all);
        EXPECT_EQ(one.buff(attackUp) != nullptr, team == Ally);
    }
}

TEST_F(OnField, TheGuildBattlesBuffHurtsAlliesInTheirTurn) {
    auto &ally = put(Ally, 0), &foe = put(Enemy, 0);
    field.MemBattleType = eMapType::Guild;
    SetGuildBattleBuff(field, poison);
    EXPECT_EQ(StartTurnBuff_GuildBattle(field, Enemy), 0);
    EXPECT_EQ(StartTurnBuff_GuildBattle(field, Ally), 0.2f);
    EXPECT_EQ(std::pair(ally.MemChrStatus.MemHp, foe.MemChrStatus.MemHp), std::pair(1850.f, 2000.f));
}

TEST_F(OnField, GuildBattleFrostOnlyBlocksHealing) {
    auto& ally = put(Ally, 0);
    field.MemBattleType = eMapType::Guild;
    SetGuildBattleBuff(field, Buff::frost);
    UpdateStat(field);
    EXPECT_TRUE(ally.canAct() && ally.MemBuffSt.Healed < 0);
    giveBuff(ally, Buff::frost);  // a skill's frost also prevents actions
    UpdateStat(field);
    EXPECT_FALSE(ally.canAct());
    CleanDeBuff(field, ally);
    UpdateStat(field);
    EXPECT_TRUE(ally.canAct());
}

TEST_F(OnField, SideIsNotDefeatedWhileARevivalIsDue) {
    for (const auto id : Buff::revivals) {
        clear();
        auto& one = put(Enemy, 4);
        giveBuff(one, id, 3000);
        giveBuff(one, id, 3000);
        giveBuff(one, Buff::stun);
        giveBuff(one, attackUp);
        for (const bool rises : {true, false}) {
            one.MemChrStatus.MemHp = -50;
            Rules::CheckAnnihilation(field, Enemy);
            EXPECT_NE(field.MemWaveProc, rises);
            Rules::fall(field, one);
            EXPECT_NE(Rules::revive(field), rises) << "a soldier must not be revived while it is still falling";
            one.MemState = AniState::Dead;
            EXPECT_TRUE(Rules::revive(field));
            EXPECT_EQ(field.MemFormationID[Enemy][4] == &one, rises);
            if (rises) {
                EXPECT_TRUE(one.MemChrStatus.MemHp == 600 && one.canAct() && one.canBeTargeted() &&
                            one.MemBuffList.size() == 1);
            }
        }
    }
}

TEST_F(OnField, BattleEndsWhenADeadFightersRevivalExpires) {
    auto& one = put(Ally, 0, 10);
    giveBuff(one, revival, 3000, 1);
    giveBuff(one, poison, 1000);
    StartTurnBuff(field);
    EXPECT_FALSE(field.MemLostProc);
    EndTurnBuff(field);
    EXPECT_TRUE(field.MemLostProc);
}

TEST_F(OnField, ResurrectionRemovesAllBuffs) {
    auto &caster = put(Ally, 0), &dead = put(Ally, 1);
    for (const auto id : {attackUp, Buff::immunityCharges, Buff::wideImmunityCharges}) giveBuff(dead, id, 1000);
    dead.MemChrStatus.MemHp = -50;
    Rules::fall(field, dead);
    dead.MemState = AniState::Dead;
    teach(caster,
          {.SkillEmployCondition = eSkillEnployCondition::Resurrection, .TargetCondition = eTargetCondition::Team_Ally},
          {.EffectState1 = eEffectState::Hp, .Coefficient1 = 1500});
    rolls = {no, hit};
    cast(caster, {&dead});
    EXPECT_TRUE(dead.willRevive() && Rules::revive(field));
    EXPECT_TRUE(dead.MemChrStatus.MemHp == 300 && dead.MemBuffList.empty() && dead.canBeTargeted());
    EXPECT_TRUE(dead.MemBuffSt.ImmuneAtkNum == 0 && dead.MemBuffSt.ImmuneALLAtkNum == 0);
}

TEST(Outfit, OnlyFullLinesCountAndTheCentreGetsOneDiagonal) {
    Field::Lines lines;
    for (int place : {0, 2, 4, 6, 8, 1}) lines.count(place);
    Board board;
    // Index 2 is the attack, 8 the attack and the defence.
    board.all[2] = 100;
    board.row[2] = 200;
    board.column[2] = 400;
    board.diagonal[8] = 800;
    for (const auto& [place, attack] : {std::pair(4, 10.f), {1, 4.f}, {0, 12.f}, {7, 2.f}}) {
        Bonuses bonuses;
        FormationAddSt(bonuses, board, lines, place);
        EXPECT_EQ(bonuses.AtkFormtPer, attack) << "wrong bonus at place " << place;
    }

    Bonuses worn;
    std::array<float, 28> sums;
    sums.fill(2);
    ItemAddSt(worn, sums);
    EXPECT_EQ(std::tuple(worn.Atk, worn.Cri, worn.ResiStun, worn.ResiElectric, worn.AtkPer),
              std::tuple(2.f, 200.f, 4.f, 0.f, 1.f));
}
