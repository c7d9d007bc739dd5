#pragma once
#include <map>

#include "data/siege_rules.h"
#include "engine/singleton.h"
#include "protocol/records.h"

namespace Common {
struct sTownUnit {
    std::int64_t PkNum = 0;    // its number, from 1; 0: the player doesn't hold it yet
    std::uint32_t UnitID = 0;  // its code in the soldier table, which tells its rank; 0: there is none
    std::int32_t Enchant = 0;
};
}

// The player's siege engines: how far each kind is raised, and which stand in the two formations. A kind is known by
// its number, from 1.
class CTownUnitManager : public CSingleton<CTownUnitManager> {
public:
    using Side = Common::eTownUnitType;
    using Slots = SiegeRules::Slots;

    Slots GetAttUnitSlot{}, GetDefUnitSlot{};
    Slots& slots(Side side) { return side == Side::Siege ? GetAttUnitSlot : GetDefUnitSlot; }
    int placed(Side side) { return static_cast<int>(std::ranges::count_if(slots(side), std::identity{})); }

    Common::sTownUnit unit(Side side, int number) const;
    Common::sTownUnit GetAttUnitData(int number) const { return unit(Side::Siege, number); }
    Common::sTownUnit GetDefUnitData(int number) const { return unit(Side::Garrison, number); }
    Common::sTownUnit GetTownUnitData(std::uint32_t code) const;  // of any rank
    static int FindUnitNumber(std::uint32_t code);                // 0: it is no engine

    void SetAttUnitList(const std::vector<SSiegeAtkWeapon>& list);
    void SetDefUnitList(const std::vector<SSiegeDefWeapon>& list);
    void SetAttUnitList(const SSiegeAtkWeapon& told);
    void SetDefUnitList(const SSiegeDefWeapon& told);
    void SetUnitCheat(int number, int type, int enchant, int rank, std::int64_t key);  // type 1: attack, 2: defence

private:
    void set(Side side, int number, int rank, const Common::sTownUnit& held);

    std::map<std::uint32_t, Common::sTownUnit> units;  // by code without the rank
};
