#pragma once
#include "player/soldier_data_base.h"

// What a soldier of the player is worth with the items that it wears.
struct EquippedStats {
    explicit EquippedStats(const CSoldierDataBase& soldier);
    float attack, defence, hp;
};
