#pragma once
#include <array>

#include "engine/singleton.h"
#include "protocol/records.h"

namespace Common {
struct sTownUnit {
    std::int32_t PkNum = 0;    // its number, from 1
    std::uint32_t UnitID = 0;  // its code in the soldier table; 0: there is none
    std::int32_t Enchant = 0;
};
}

// The siege weapons of the player's town.
class CTownUnitManager : public CSingleton<CTownUnitManager> {
public:
    using Slots = std::array<std::int32_t, 4>;  // numbers of the weapons, from 1; 0: an empty place

    std::vector<SSiegeAtkWeapon> attack;
    std::vector<SSiegeDefWeapon> defence;
    void SetAttUnitList(const std::vector<SSiegeAtkWeapon>& list) { attack = list; }
    void SetDefUnitList(const std::vector<SSiegeDefWeapon>& list) { defence = list; }
    Slots GetAttUnitSlot{}, GetDefUnitSlot{};  // those in the player's formation
    Common::sTownUnit GetAttUnitData(int number) const;
    Common::sTownUnit GetDefUnitData(int number) const;
};
