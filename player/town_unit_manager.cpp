#include "player/town_unit_manager.h"

#include "data/tables.h"

namespace {
// A kind of weapon, as far as the player has raised it.
template <class Weapon>
Common::sTownUnit unit(int number, const std::vector<std::uint32_t>& kinds, const std::vector<Weapon>& raised,
                       std::int8_t Weapon::*code) {
    if (number < 1 || number > std::ssize(kinds)) return {};
    const auto own = std::ranges::find(raised, number, code);
    if (own == raised.end()) return {number, kinds[number - 1], 0};
    return {number, kinds[number - 1] + own->advance, own->enchant};
}
}

Common::sTownUnit CTownUnitManager::GetAttUnitData(int number) const {
    return unit(number, tables().MemAttUnitList, attack, &SSiegeAtkWeapon::siegeatkweapon_code);
}

Common::sTownUnit CTownUnitManager::GetDefUnitData(int number) const {
    return unit(number, tables().MemDefUnitList, defence, &SSiegeDefWeapon::siegedefweapon_code);
}
