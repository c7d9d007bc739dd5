#pragma once
#include "player/soldier_data_base.h"

// The stats of one of the player's soldiers, including the items that it wears.
struct EquippedStats {
    explicit EquippedStats(const CSoldierDataBase& soldier);
    float attack, defence, hp;
};
