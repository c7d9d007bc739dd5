#include "player/town_unit_manager.h"

#include "data/tables.h"
#include "engine/log.h"

using Common::sTownUnit;
using SiegeRules::kinds;

namespace {
std::uint32_t kindOf(std::uint32_t code) { return code / 10 * 10; }

int numberOf(CTownUnitManager::Side side, std::uint32_t code) {
    const auto found = std::ranges::find(kinds(side), kindOf(code));
    return found == kinds(side).end() ? 0 : static_cast<int>(found - kinds(side).begin()) + 1;
}
}

sTownUnit CTownUnitManager::unit(Side side, int number) const {
    if (number < 1 || number > std::ssize(kinds(side))) return {};
    return GetTownUnitData(kinds(side)[number - 1]);
}

sTownUnit CTownUnitManager::GetTownUnitData(std::uint32_t code) const {
    if (const auto held = units.find(kindOf(code)); held != units.end()) return held->second;
    return FindUnitNumber(code) ? sTownUnit{.UnitID = kindOf(code) + 1} : sTownUnit{};
}

int CTownUnitManager::FindUnitNumber(std::uint32_t code) {
    const int number = numberOf(Side::Siege, code);
    return number ? number : numberOf(Side::Garrison, code);
}

void CTownUnitManager::set(Side side, int number, int rank, const sTownUnit& held) {
    const auto kind = number < 1 || number > std::ssize(kinds(side)) ? 0 : kinds(side)[number - 1];
    if (!kind || !tables().GetMercenaryData(kind + rank))
        return Log::warning("the player has the unknown siege engine {} of rank {}", number, rank);
    units[kind] = {held.PkNum, kind + rank, held.Enchant};
}

void CTownUnitManager::SetAttUnitList(const SSiegeAtkWeapon& told) {
    set(Side::Siege, told.siegeatkweapon_code, told.advance,
        {.PkNum = told.siegeatkweapon_code, .Enchant = told.enchant});
}

void CTownUnitManager::SetDefUnitList(const SSiegeDefWeapon& told) {
    set(Side::Garrison, told.siegedefweapon_code, told.advance,
        {.PkNum = told.siegedefweapon_code, .Enchant = told.enchant});
}

void CTownUnitManager::SetAttUnitList(const std::vector<SSiegeAtkWeapon>& list) {
    for (auto& told : list) SetAttUnitList(told);
}

void CTownUnitManager::SetDefUnitList(const std::vector<SSiegeDefWeapon>& list) {
    for (auto& told : list) SetDefUnitList(told);
}

void CTownUnitManager::SetUnitCheat(int number, int type, int enchant, int rank, std::int64_t key) {
    if (type != 1 && type != 2) return;
    set(type == 1 ? Side::Siege : Side::Garrison, number, rank, {.PkNum = key, .Enchant = enchant});
}
