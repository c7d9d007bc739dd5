#include "features/formation/board_texts.h"

#include "data/tables.h"
#include "player/soldier_data_manager.h"

int BoardTexts::levelOf(Common::eFormationTab board) {
    return roster().MemSoldierFormationLevel[static_cast<int>(board)];
}

int BoardTexts::nameOf(Common::eFormationTab board) { return 203 + static_cast<int>(board); }

std::string BoardTexts::title(Common::eFormationTab board, int level) {
    return fmt::format("Lv.{} {}", level, GetString(nameOf(board)));
}
std::string BoardTexts::title(Common::eFormationTab board) { return title(board, levelOf(board)); }

std::string BoardTexts::GetOptionName(std::string_view type, int first) {
    const int stat = CSoldierDataManager::GetFormationBonusindex(type);
    if (stat == 0 && type != "Counterprob") return "";
    return GetString(stat < 8 ? first + stat : 554 + (stat - 8));
}

std::array<BoardTexts::Bonus, 4> BoardTexts::bonuses(Common::eFormationTab board, int level) {
    using Soldiers = CSoldierDataManager;
    const auto line = [&](eHiddenBonusLineType first) {
        return tables().MemFormationHiddenBonusData.find(
            static_cast<eHiddenBonusLineType>(static_cast<int>(first) + static_cast<int>(board)));
    };
    const auto bonusOf = [](const auto* row, const Soldiers::Bonus& bonus) {
        const auto type = row ? row->Bonustype : "";
        return Bonus{type, fmt::format("{:.7g}", bonus[Soldiers::GetFormationBonusindex(type)])};
    };
    using enum eHiddenBonusLineType;
    return {bonusOf(tables().GetFormationBonus(static_cast<int>(board)), Soldiers::GetMainFormationBonus(board, level)),
            bonusOf(line(OffensiveV), Soldiers::GetFormationVBonus(board, level)),
            bonusOf(line(OffensiveH), Soldiers::GetFormationHBonus(board, level)),
            bonusOf(line(OffensiveD), Soldiers::GetFormationDBonus(board, level))};
}
