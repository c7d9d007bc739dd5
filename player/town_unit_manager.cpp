#include "player/town_unit_manager.h"

#include "data/tables.h"
#include "engine/log.h"

using Common::sTownUnit;
using SiegeRules::kinds;

namespace {
std::uint32_t kindOf(std::uint32_t code) { return code / 10 * 10; }

int unitNumber(CTownUnitManager::Side side, std::uint32_t code) {
    const auto found = std::ranges::find(kinds(side), kindOf(code));
    return found == kinds(side).end() ? 0 : static_cast<int>(found - kinds(side).begin()) + 1;
}
}

sTownUnit CTownUnitManager::unit(Side side, int number) const {
    if (number < 1 || number > std::ssize(kinds(side))) return {};
    return GetTownUnitData(kinds(side)[number - 1]);
}

sTownUnit CTownUnitManager::GetTownUnitData(std::uint32_t code) const {
    if (const auto owned = units.find(kindOf(code)); owned != units.end()) return owned->second;
    return FindUnitNumber(code) ? sTownUnit{.UnitID = kindOf(code) + 1} : sTownUnit{};
}

int CTownUnitManager::FindUnitNumber(std::uint32_t code) {
    const int number = unitNumber(Side::Siege, code);
    return number ? number : unitNumber(Side::Garrison, code);
}

void CTownUnitManager::set(Side side, int number, int rank, const sTownUnit& owned) {
    const auto kind = number < 1 || number > std::ssize(kinds(side)) ? 0 : kinds(side)[number - 1];
    if (!kind || !tables().GetMercenaryData(kind + rank))
        return Log::warning("the server has sent an unknown siege engine: number {}, rank {}", number, rank);
    units[kind] = {owned.PkNum, kind + rank, owned.Enchant};
}

void CTownUnitManager::SetAttUnitList(const SSiegeAtkWeapon& weapon) {
    set(Side::Siege, weapon.siegeatkweapon_code, weapon.advance,
        {.PkNum = weapon.siegeatkweapon_code, .Enchant = weapon.enchant});
}

void CTownUnitManager::SetDefUnitList(const SSiegeDefWeapon& weapon) {
    set(Side::Garrison, weapon.siegedefweapon_code, weapon.advance,
        {.PkNum = weapon.siegedefweapon_code, .Enchant = weapon.enchant});
}

void CTownUnitManager::SetAttUnitList(const std::vector<SSiegeAtkWeapon>& list) {
    for (auto& weapon : list) SetAttUnitList(weapon);
}

void CTownUnitManager::SetDefUnitList(const std::vector<SSiegeDefWeapon>& list) {
    for (auto& weapon : list) SetDefUnitList(weapon);
}

void CTownUnitManager::SetUnitCheat(int number, int type, int enchant, int rank, std::int64_t key) {
    if (type != 1 && type != 2) return;
    set(type == 1 ? Side::Siege : Side::Garrison, number, rank, {.PkNum = key, .Enchant = enchant});
}
