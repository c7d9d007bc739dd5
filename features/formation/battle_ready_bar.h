#pragma once
#include "player/formation.h"
#include "player/soldier_data_base.h"
#include "ui/cards.h"

// A soldier in the list of a formation window, ticked if it stands in the formation.
class CGUIBattleReadyBar : public SoldierCard {
public:
    using eFormationSlot = Common::eFormationSlot;
    void ArenaSetData(const CSoldierDataBase& soldier, eFormationSlot slot);
    void BuringCrusadeData(const CSoldierDataBase& soldier, eFormationSlot slot, float hp);  // `hp`: 0 to 1

    // Not called by the game:
    void SetData(std::int64_t pk, eFormationSlot slot);
    void TownSetData(const CSoldierDataBase& soldier, eFormationSlot firstWave);  // ticked in the first or second wave
};
