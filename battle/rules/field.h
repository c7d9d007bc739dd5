#pragma once
#include <string_view>

#include "battle/rules/fighter.h"
#include "data/dungeon_tables.h"

// The random numbers of a battle. Tests supply their own.
class Dice {
public:
    virtual ~Dice() = default;
    virtual int integer(int below) = 0;
    virtual float real(float from, float to) = 0;
    bool succeeds(float chance) { return chance >= static_cast<float>(integer(10000)); }
};

// Through this interface, the rules show the player what happens.
class Show {
public:
    enum class Number { damage, critical, heal, evaded, shield };
    enum class Name { buff, debuff, passive, notice, weakPoint };

    virtual ~Show() = default;
    virtual void number(Fighter&, Number, float /*amount*/, float /*delay*/) {}
    virtual void name(Fighter&, std::string_view, Name) {}  // shows a text above the fighter
    virtual void tint(Fighter&, std::string_view /*RRGGBB*/) {}
    virtual void pose(Fighter&, AniState) {}
    virtual void hold(Fighter&, bool /*still*/) {}  // stops or continues its animation
    virtual void buffBegins(Fighter&, const CBuffBase&) {}
    // Shows a passive skill's effect; if the skill reacts to a hit, on its caster.
    virtual void passive(Fighter& /*on*/, Fighter& /*caster*/, std::string_view /*effect*/, bool /*isReaction*/) {}
    virtual void damagedByBuff(Fighter&) {}
    virtual void revived(Fighter&) {}
    virtual void enemiesDefeated(Fighter* /*last*/) {}  // `last` was hit last, or is null
};

// The state of a battle: who fights, where they stand, and what applies to all of them.
struct Field {
    using Grid = std::array<Fighter*, 9>;

    // The number of soldiers in each row, column and diagonal of one side.
    struct Lines {
        std::array<int, 3> rows{}, columns{};
        std::array<int, 2> diagonals{};
        void count(int place) {
            ++rows[place / 3];
            ++columns[place % 3];
            diagonals[0] += place % 4 == 0;
            diagonals[1] += place == 2 || place == 4 || place == 6;
        }
    };

    Dice* dice = nullptr;
    Show* show = nullptr;

    Common::eMapType MemBattleType{};
    bool MemIntroBattle = false;  // a scripted siege, which only developers can start
    bool firstBattle = false;     // the scripted first battle: nobody evades or counter-attacks
    bool allCritical = false;     // a developer's switch
    int MemAutoModeType = 0;      // automatic play prefers: 0 nothing, 1 attacks, 2 skills

    std::vector<Fighter*> MemCharData{};  // all fighters in order of arrival, including the fallen
    std::array<Grid, 2> MemFormationID{};
    // Siege weapons. The gate of an enemy town has the first place, but at present only tests create gates.
    std::array<std::array<Fighter*, 8>, 2> MemFormationWeapon{};
    std::array<Lines, 2> MemBingo{};

    int MemNowWave = 0, MemNowTurn = 0, MemNowAct = 0;  // numbers of the wave, of the turn in it, and of the action
    bool MemWaveProc = false, MemLostProc = false;      // all enemies have fallen; the player has lost
    std::vector<Fighter*> MemReadyAct{};                // fighters in the order of this turn; the first one acts
    int MemOldWaveNum = -1;                             // wave of the previous turn
    std::vector<Fighter*> MemCounterAtkList{};          // fighters that may counter the last action

    // Auras: buffs for a whole side, which end when their owner falls.
    std::array<std::vector<BuffBase>, 2> MemAura{};
    BuffBase MemGuildBattle{};    // the buff that all allies carry in a guild battle
    int MemRaidGauge = 0;         // rage of a raid's boss, 0 to 100
    float MemRaidCumulateHP = 0;  // all damage that the boss has taken

    Fighter* find(std::int64_t key) const {
        for (auto* one : MemCharData)
            if (one->MemPkID == key) return one;
        return nullptr;
    }
    bool is(Common::eMapType type) const { return MemBattleType == type; }
    bool isSiege() const { return is(Common::eMapType::Warfare); }
    bool atTheGate() const { return isSiege() && MemNowWave == 3; }

    void enter(Fighter& fighter);  // adds it, or replaces the fighter with the same key; soldiers also take their place
    void leave(Fighter& fighter);  // removes it from its place; it stays in MemCharData
};
