#include "data/siege_rules.h"

#include <charconv>

#include "data/tables.h"

namespace SiegeRules {
namespace {
constexpr int placesTexts[] = {2461, 2471};  // by side: id of the text for engine number 1; the others follow

const CSiegeInfoData& townAt(int playerLevel) {
    static const CSiegeInfoData none;
    const auto* row = tables().GetSiegeInfo(playerLevel);
    return row ? *row : none;
}
}

const std::vector<std::uint32_t>& kinds(Side side) {
    return side == Side::Siege ? tables().MemAttUnitList : tables().MemDefUnitList;
}

int kindsOpen(Side side, int playerLevel) {
    const auto& town = townAt(playerLevel);
    return std::min(side == Side::Siege ? town.AttackWeaponCnt : town.DefenceWeaponCnt,
                    static_cast<std::int32_t>(kinds(side).size()));
}

int placesOpen(Side side, int playerLevel) {
    const auto& town = townAt(playerLevel);
    return side == Side::Siege ? town.AttackWeaponLimit : town.DefenceWeaponLimit;
}

int maxPlaced(Side side, int number) {
    if (number < 1 || number > std::ssize(kinds(side))) return 0;
    const auto text = CStringManager::GetInst().rule(placesTexts[static_cast<int>(side)] + number - 1);
    int places = 0;
    std::from_chars(text.data(), text.data() + text.size(), places);
    return places;
}

int unlockLevel(Side side, int number) {
    return side == Side::Siege ? tables().GetSiegeInfo_AttackWeapon(number)
                               : tables().GetSiegeInfo_DeffenceWeapon(number);
}

bool canPlace(Side side, int playerLevel, const Slots& slots, int place, int number) {
    if (place < 0 || place >= std::ssize(slots) || number < 1 || number > kindsOpen(side, playerLevel)) return false;
    int others = 0, same = 0;
    for (int index = 0; const auto engine : slots) {
        if (index++ == place) continue;
        others += engine != 0;
        same += engine == number;
    }
    return others < placesOpen(side, playerLevel) && same < maxPlaced(side, number);
}

std::optional<Growth> nextGrowth(std::uint32_t code, int enchant) {
    const auto* kind = tables().GetMercenaryData(code);
    if (!kind) return {};
    if (enchant < kind->MemEnchantMax) {
        const auto* price = tables().GetWeaponPlusData(static_cast<std::int32_t>(kind->MemRank));
        if (!price) return {};
        return Growth{.code = code, .enchant = enchant + 1, .gold = price->Gold};
    }
    const auto* recipe = kind->MemRank < kind->MemMaxRank ? tables().GetTownUnitRacipeData(code) : nullptr;
    if (!recipe) return {};
    return Growth{.code = kind->MemNextCode, .gold = recipe->GoldValue, .cogs = recipe};
}
}
