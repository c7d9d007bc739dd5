#pragma once
#include "features/siege/frame_warfare.h"
#include "features/siege/loading.h"
#include "features/siege/match_data.h"
#include "player/soldier_data_manager.h"
#include "player/town_unit_manager.h"
#include "tests/game/battle.h"

// The siege weapons of both sides in the next siege.
struct SiegeArms {
    bool defends = false;               // the player's own town is besieged
    SiegeRules::Slots own{}, theirs{};  // the number of the weapon in each slot, from 1; 0: none
    int rank = 1, enchant = 0;          // of all weapons

    void apply() const {
        using enum SiegeRules::Side;
        auto& town = CTownUnitManager::GetInst();
        auto& other = sieges().GetDefensePlayerData();
        other.defends = defends;
        town.slots(defends ? Garrison : Siege) = own;
        for (const int number : own)
            if (number) town.SetUnitCheat(number, defends ? 2 : 1, enchant, rank, number);
        auto& places = (defends ? other.ATK_DuelUserUnit : other.DEF_DuelUserUnit) = {};
        const auto& kinds = SiegeRules::kinds(defends ? Siege : Garrison);
        for (int place = 0; const int number : theirs) {
            if (number) places[place] = {static_cast<int>(kinds[number - 1]) + rank, enchant, place};
            ++place;
        }
    }
};
