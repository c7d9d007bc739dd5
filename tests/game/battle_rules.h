#pragma once
#include <gmock/gmock.h>

#include <deque>

#include "battle/rules/actions.h"
#include "battle/rules/buffs.h"
#include "data/load.h"
#include "data/tables.h"

// Tests the rules on a field without a scene. A test sets all random numbers beforehand, and must use every one.
// Fighters from put() have an attack that does 1000 damage, and a defence that blocks half of it.
class OnField : public testing::Test, Dice, Show {
protected:
    // Random numbers. With `yes`, any chance succeeds; with `no`, any chance below 99.99% fails. `hit` and `dodged`
    // decide whether the target evades.
    static constexpr float yes = 0, no = 9999, hit = 1, dodged = 10000;
    // Codes in the table BuffBase of buffs that have no name in the namespace Buff
    static constexpr std::uint32_t bleeding = 1, poison = 2, bind = 4, silence = 5, fear = 6, burn = 7, blindness = 9,
                                   attackDown = 10, healingDown = 12, attackUp = 17, defenceUp = 19, evasionUp = 20,
                                   healthUp = 27, healingByAttack = 30, healingByHealth = 37, shield = 41, revival = 54,
                                   rangedGuard = 87, shieldByDamage = 131, invulnerable = 140, noCounter = 158,
                                   otherRevival = 160;
    Field field{.dice = this, .show = this};
    std::deque<float> rolls;  // the next random numbers
    // The numbers that were shown above the fighters, such as "500 750! +30 miss (80) ": damage, critical damage,
    // healing, an evaded hit, damage to a shield
    std::string shown;

    OnField() {
        loadData(BUILD "/content");
        CStringManager::GetInst().Init(Common::eStringType::ja);
    }
    ~OnField() override { EXPECT_THAT(rolls, testing::IsEmpty()); }

    // Prepares the next case of a test.
    void clear() {
        EXPECT_THAT(rolls, testing::IsEmpty());
        field = {.dice = this, .show = this};
        shown.clear();
    }

    // Adds a fighter. The keys of allies are 1 to 9 by place, those of enemies 11 to 19.
    Fighter& put(Common::eTeamType team, int place, float hp = 2000) {
        auto& one = fighters.emplace_back();
        one.MemPkID = team * 10 + place + 1;
        one.record = &records.emplace_back(MercenaryBase{.MemEvasion = 1000,
                                                         .MemHit = 10000,
                                                         .MemCountAttack = 2000,
                                                         .MemCriticalPercent = 1000,
                                                         .MemCritical = 15000,
                                                         .MemWeakPercent = 500,
                                                         .MemWeakDamage = 12000,
                                                         .MemHitCounter = {2, 3, 1, 4}});
        one.MemBattleInfo = {.AllyType = team, .FormationPos = place};
        one.MemChrStatus = {.MemHp = hp, .MemMaxHp = 2000, .MemAtk = 1000, .MemDef = 1600, .MemSpd = 100};
        one.baseAttack = 1000;
        one.baseDefence = 1600;
        field.enter(one);
        return one;
    }
    static MercenaryBase& row(Fighter& one) { return const_cast<MercenaryBase&>(*one.record); }
    void teach(Fighter& one, const CActSkillData& skill, const CAcRank& strength, int slot = 0) {
        one.skills[slot] = {&skills.emplace_back(skill), &strengths.emplace_back(strength)};
    }
    void teach(Fighter& one, const CPasSkillData& passive) {
        one.passives.push_back({&passives.emplace_back(passive), false});
    }

    // Gives a buff that nothing resists.
    void giveBuff(Fighter& one, std::uint32_t id, int value = 0, int turns = 2, int secondValue = 0) {
        const auto resistance = std::exchange(row(one).MemResistance, -1000);
        const auto planned = std::exchange(rolls, {0});
        const CActSkillData skill;
        const CAcRank strength{.TotalBuffTime = static_cast<std::uint32_t>(turns),
                               .BuffValue1 = value,
                               .BuffValue1_2 = secondValue,
                               .BuffBase1 = id};
        CBuffManager::AddBuff(field, one, one, {&skill, &strength});
        rolls = planned;
        row(one).MemResistance = resistance;
        CBuffManager::UpdateStat(field);
    }

    // Runs a whole attack: decides it, lands all its hits, and ends it.
    void attack(Fighter& actor, Fighter& target) {
        actor.MemTargeting[0].Target = {&target};
        ASSERT_TRUE(Rules::Attack(field, actor, Common::eAttackPage::Normal));
        landHits(actor);
    }
    void cast(Fighter& caster, std::vector<Fighter*> targets, int slot = 0) {
        caster.MemTargeting[slot + 1].Target = std::move(targets);
        Rules::SkillTarget(field, caster, slot);
        landHits(caster);
    }
    void landHits(Fighter& actor) {
        for (int i = Rules::hitCount(actor); i > 0; --i)
            for (auto& slot : actor.MemAtkInfo.Target)
                if (Rules::targetsOwnSide(actor))
                    Rules::Target_19(field, actor, *slot.ID, false);
                else
                    actor.currentSkill() ? Rules::Target_0(field, actor, slot) : Rules::ProcDamage(field, actor, slot);
        Rules::endAction(field, actor);
    }

    static std::vector<std::int64_t> keys(const std::vector<Fighter*>& all) {
        std::vector<std::int64_t> found;
        for (auto* one : all) found.push_back(one->MemPkID);
        return found;
    }

private:
    float roll() {
        if (rolls.empty()) {
            ADD_FAILURE() << "the rules have rolled the dice more often than the test expects";
            return 0;
        }
        const float next = rolls.front();
        rolls.pop_front();
        return next;
    }
    int integer(int) override { return static_cast<int>(roll()); }
    float real(float, float) override { return roll(); }
    void number(Fighter&, Number kind, float amount, float) override {
        static constexpr const char* forms[] = {"{} ", "{}! ", "+{} ", "miss ", "({}) "};
        shown += fmt::format(fmt::runtime(forms[static_cast<int>(kind)]), std::lround(amount));
    }

    std::deque<Fighter> fighters;
    std::deque<MercenaryBase> records;
    std::deque<CActSkillData> skills;
    std::deque<CAcRank> strengths;
    std::deque<CPasSkillData> passives;
};
