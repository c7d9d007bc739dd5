#include "features/siege/engine_row.h"

#include "data/tables.h"

void showEngine(ItemCard& card, const Common::sTownUnit& unit) {
    card.set(Reward::soldier(unit.UnitID));
    if (unit.Enchant) card.enchant->text("+", unit.Enchant);
}

void EngineRow::set(const Common::sTownUnit& unit) {
    showEngine(icon, unit);
    const auto& kind = *tables().GetMercenaryData(unit.UnitID);
    name->text(kind.MemName.now());
    info->text(kind.MemStory.now());
}
