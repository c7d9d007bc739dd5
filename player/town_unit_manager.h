#pragma once
#include <map>

#include "data/siege_rules.h"
#include "engine/singleton.h"
#include "protocol/records.h"

namespace Common {
struct sTownUnit {
    std::int64_t PkNum = 0;    // number of its kind, counted from 1; 0 until the server has sent it
    std::uint32_t UnitID = 0;  // code in the soldier table, which includes the rank; 0 if there is none
    std::int32_t Enchant = 0;
};
}

// The player's siege engines: the upgrades of each kind, and the engines placed for attack and defence. The kinds are
// numbered from 1.
class CTownUnitManager : public CSingleton<CTownUnitManager> {
public:
    using Side = Common::eTownUnitType;
    using Slots = SiegeRules::Slots;

    Slots GetAttUnitSlot{}, GetDefUnitSlot{};  // the engines placed for attack and defence
    Slots& slots(Side side) { return side == Side::Siege ? GetAttUnitSlot : GetDefUnitSlot; }
    int placed(Side side) { return static_cast<int>(std::ranges::count_if(slots(side), std::identity{})); }

    Common::sTownUnit unit(Side side, int number) const;
    Common::sTownUnit GetAttUnitData(int number) const { return unit(Side::Siege, number); }
    Common::sTownUnit GetDefUnitData(int number) const { return unit(Side::Garrison, number); }
    Common::sTownUnit GetTownUnitData(std::uint32_t code) const;  // the code's rank is ignored
    static int FindUnitNumber(std::uint32_t code);                // 0 if it isn't an engine

    void SetAttUnitList(const std::vector<SSiegeAtkWeapon>& list);
    void SetDefUnitList(const std::vector<SSiegeDefWeapon>& list);
    void SetAttUnitList(const SSiegeAtkWeapon& weapon);
    void SetDefUnitList(const SSiegeDefWeapon& weapon);
    void SetUnitCheat(int number, int type, int enchant, int rank, std::int64_t key);  // type 1: attack, 2: defence

private:
    void set(Side side, int number, int rank, const Common::sTownUnit& owned);

    std::map<std::uint32_t, Common::sTownUnit> units;  // by code without the rank
};
