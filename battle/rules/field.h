#pragma once
#include <string_view>

#include "battle/rules/fighter.h"
#include "data/dungeon_tables.h"

// Every chance of a battle.
class Dice {
public:
    virtual ~Dice() = default;
    virtual int whole(int below) = 0;
    virtual float real(float from, float to) = 0;
    bool succeeds(float chance) { return chance >= static_cast<float>(whole(10000)); }
};

// How the rules let the player see what they do.
class Show {
public:
    enum class Number { damage, critical, heal, evaded, shield = 5 };
    enum class Name { buff, debuff, passive, notice = 4, weakPoint };

    virtual ~Show() = default;
    virtual void number(Fighter&, Number, float /*amount*/, float /*delay*/) {}
    virtual void name(Fighter&, std::string_view, Name) {}
    virtual void tint(Fighter&, std::string_view /*RRGGBB*/) {}
    virtual void pose(Fighter&, AniState) {}
    virtual void hold(Fighter&, bool /*still*/) {}
    virtual void buffBegins(Fighter&, const CBuffBase&) {}
    // A passive skill's effect; one that answers a hit plays on its caster.
    virtual void passive(Fighter& /*on*/, Fighter& /*caster*/, std::string_view /*effect*/, bool /*answers*/) {}
    virtual void ticked(Fighter&) {}  // a buff has hurt it
    virtual void risen(Fighter&) {}
    virtual void wipedOut(Fighter* /*last*/) {}  // of the enemies; null: nobody was struck
};

// Who stands where, and what holds for all of them.
struct Field {
    using Grid = std::array<Fighter*, 9>;

    // How many stand on each line of a side's board.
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
    bool MemIntroBattle = false;  // the scripted siege of the first minutes
    bool firstBattle = false;     // the scripted one: nobody evades or strikes back
    bool allCritical = false;     // for developers
    int MemAutoModeType = 0;      // automatic play prefers: 1 attacks, 2 skills

    std::vector<Fighter*> MemCharData{};  // in the order of their coming, the fallen too
    std::array<Grid, 2> MemFormationID{};
    std::array<std::array<Fighter*, 8>, 2> MemFormationWeapon{};  // the gate is the enemy's first
    std::array<Lines, 2> MemBingo{};

    int MemNowWave = 0, MemNowTurn = 0, MemNowAct = 0;
    bool MemWaveProc = false, MemLostProc = false;  // the enemies are wiped out; the player has lost
    std::vector<Fighter*> MemReadyAct{};            // the order of this turn; the first one acts
    int MemOldWaveNum = -1;
    std::vector<Fighter*> MemCounterAtkList{};  // who may strike back at the last action

    std::array<std::vector<BuffBase>, 2> MemAura{};
    BuffBase MemGuildBattle{};  // that all allies of a guild battle share
    int MemRaidGauge = 0;
    float MemRaidCumulateHP = 0;

    Fighter* find(std::int64_t key) const {
        for (auto* one : MemCharData)
            if (one->MemPkID == key) return one;
        return nullptr;
    }
    bool is(Common::eMapType type) const { return MemBattleType == type; }
    bool siege() const { return is(Common::eMapType::Warfare); }
    bool atTheGate() const { return siege() && MemNowWave == 3; }

    void enter(Fighter& fighter);  // onto the roster, in place of one with the same key; a soldier onto its place
    void leave(Fighter& fighter);  // off its place
};
