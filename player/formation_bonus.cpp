#include "data/tables.h"
#include "player/soldier_data_manager.h"

namespace {
using Bonus = CSoldierDataManager::Bonus;

Bonus singleBonus(std::string_view stat, float value) {
    Bonus bonus{};
    bonus[CSoldierDataManager::GetFormationBonusindex(stat)] = value;
    return bonus;
}

Bonus lineBonus(eHiddenBonusLineType firstLine, Common::eFormationTab tab, int level) {
    const auto line = static_cast<eHiddenBonusLineType>(static_cast<int>(firstLine) + static_cast<int>(tab));
    const auto* row = tables().MemFormationHiddenBonusData.find(line);
    if (!row) return {};
    const int steps = row->Changebonuslevel ? (level - 1) / row->Changebonuslevel : 0;
    return singleBonus(row->Bonustype, row->Plusbonus + row->Changebonusvalue * static_cast<float>(steps));
}
}

Bonus CSoldierDataManager::GetMainFormationBonus(eFormationTab tab, int level) {
    const auto* row = tables().GetFormationBonus(static_cast<int>(tab));
    return row ? singleBonus(row->Bonustype, row->Basicbonus + row->Plusbonus * static_cast<float>(level - 1))
               : Bonus{};
}
Bonus CSoldierDataManager::GetFormationHBonus(eFormationTab tab, int level) {
    return lineBonus(eHiddenBonusLineType::OffensiveH, tab, level);
}
Bonus CSoldierDataManager::GetFormationVBonus(eFormationTab tab, int level) {
    return lineBonus(eHiddenBonusLineType::OffensiveV, tab, level);
}
Bonus CSoldierDataManager::GetFormationDBonus(eFormationTab tab, int level) {
    return lineBonus(eHiddenBonusLineType::OffensiveD, tab, level);
}

int CSoldierDataManager::GetFormationBonusindex(std::string_view name) {
    static constexpr std::string_view names[] = {"Counterprob", "As",  "Att",    "Def", "Flee",  "Hp",
                                                 "Sc",          "Cri", "AttDef", "Acc", "Resist"};
    const auto found = std::ranges::find(names, name);
    return found == std::end(names) ? 0 : static_cast<int>(found - names);
}
